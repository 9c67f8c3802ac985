import type { SessionParams } from '../../cloud/access/requestHelpers';
import type { RecordUpload } from '../../cloud/access/VmMotionMonitoringAccess';
import { callCloudAs } from '../../cloud/callCloud';
import { getErrorCode } from '../../cloud/http';
import type { LoginInfo } from '../../cloud/loginInfo';
import { getCurrentSession, type UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { backgroundClock, type Timer } from '../../platform/clock';
import { ONE_DAY_MILLISECONDS } from '../../platform/dates/calendar';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { parseMaybeJson } from '../../platform/native/nativeResults';
import type { StoredWatchRecord } from '../../platform/native/phoneServices';
import { phone } from '../../platform/phone';
import { uploadPendingWorkouts } from '../../workout/uploadPendingWorkouts';
import { uploadWorkout } from '../../workout/uploadWorkout';
import { MAX_BATCH_SIZE, RejectedRecords } from './RejectedRecords';
import {
  createDeletionEntry,
  createRecordUploads,
  getFileName,
  getRecordHexData,
  getRecordKey,
  getRecordStartMs,
} from './storedRecords';

/** Called when the cloud has stored records. */
type OnUploaded = (code: 2000, finishedUploads: readonly RecordUpload[]) => void;

const TENTH_OF_SECOND_MS = 100;
/** In tenths of a second. After that, another upload can start, even if the last one is still running. */
const UPLOAD_TIMEOUT_TENTHS = 60;
/** A workout whose track is still missing after this time is uploaded without it. */
const MAX_TRACK_DELAY_MS = ONE_DAY_MILLISECONDS;
/** The cloud returns these codes if the content of a request is invalid, such as a damaged track. */
const INVALID_CONTENT_CODES = [422, 2002];

/**
 * Uploads the records that the phone has received from its watches. The phone keeps each record until the cloud has
 * stored it, so an upload can fail at any point, and the next one continues.
 */
export class WatchDataUpload {
  private readonly watchFetchAccess = new VmWatchFetchAccess();
  private readonly watchSportTypeUtil = new WatchSportTypeUtil();
  /** MAC addresses of the watches, in the order of their first records. */
  private readonly deviceIds = new Set<string>();
  /**
   * Keys of the records that are being uploaded, and of those that were uploaded. The phone may still list the latter
   * if it couldn't delete them.
   */
  private readonly claimedKeys = new Set<string>();
  private readonly rejectedRecords = new RejectedRecords();
  private isUploading = false;
  /** Whether to upload another batch after this one, because there may be more records. */
  private isAnotherBatchRequested = false;
  private uploadPromise = Promise.resolve();
  private resetTimeout: Timer | undefined;

  /** Uploads all records. Resolves when they are uploaded, or when that has failed. */
  _onUploadExerciseData(
    loginInfo: LoginInfo | undefined,
    _language: string,
    shouldGetUploaded: boolean,
    onUploaded: OnUploaded,
  ): Promise<void> {
    if (!loginInfo) return Promise.resolve();
    this._openUploadStateTimeout(UPLOAD_TIMEOUT_TENTHS, () => {
      this.isUploading = false;
    });
    if (this.isUploading) {
      this.isAnotherBatchRequested = true;
    } else {
      this.isUploading = true;
      this.uploadPromise = this.uploadBatches(loginInfo, shouldGetUploaded, onUploaded);
    }
    return this.uploadPromise;
  }

  private async uploadBatches(
    loginInfo: LoginInfo,
    shouldGetUploaded: boolean,
    onUploaded: OnUploaded,
  ): Promise<void> {
    // These records belong to the current user, even if another one logs in meanwhile.
    const session = getCurrentSession();
    this.rejectedRecords.startUpload();
    do {
      this.isAnotherBatchRequested = false;
      await Promise.all([
        this.uploadBatch(session, shouldGetUploaded, onUploaded),
        uploadPendingWorkouts(String(loginInfo.userVO.userId), session),
      ]);
    } while (this.isAnotherBatchRequested);
    this._finishUpload();
  }

  private async uploadBatch(
    session: UserSession,
    shouldGetUploaded: boolean,
    onUploaded: OnUploaded,
  ): Promise<void> {
    const records = await this.claimNextRecords(shouldGetUploaded).catch((error: Error) => {
      this.log(`upload error: ${error.message}`);
      return [];
    });
    // Processing the records of a month takes a while, so handle the user's taps first.
    await new Promise<void>((resolve) => backgroundClock.setTimeout(resolve, 0));
    const uploadedRecords = new Set(await this.uploadRecords(session, records, onUploaded));
    for (const record of records)
      if (!uploadedRecords.has(record)) this.claimedKeys.delete(getRecordKey(record));
    if (records.length === MAX_BATCH_SIZE && uploadedRecords.size > 0) this.isAnotherBatchRequested = true;
  }

  /** Uploads the workouts last, because their tracks can take minutes. Resolves to the records that were uploaded. */
  private async uploadRecords(
    session: UserSession,
    records: readonly StoredWatchRecord[],
    onUploaded: OnUploaded,
  ): Promise<StoredWatchRecord[]> {
    const report = (uploadedRecords: StoredWatchRecord[]) => {
      if (uploadedRecords.length > 0)
        onUploaded(2000, createRecordUploads(uploadedRecords, [...this.deviceIds]));
    };
    const samples = records.filter(({ hasGps }) => !hasGps);
    const uploadedSamples = await this.rejectedRecords.uploadInParts(samples, (part) =>
      this._onUploadData(session, part),
    );
    report(uploadedSamples);
    const uploadedWorkouts: StoredWatchRecord[] = [];
    for (const workout of records.filter(({ hasGps }) => hasGps)) {
      const sendWorkout = () => this._onUploadGpsData(session, workout);
      uploadedWorkouts.push(...(await this.rejectedRecords.uploadInParts([workout], sendWorkout)));
    }
    report(uploadedWorkouts);
    return [...uploadedSamples, ...uploadedWorkouts];
  }

  /** Returns the next records to upload, and marks them as claimed. */
  private async claimNextRecords(shouldGetUploaded: boolean): Promise<StoredWatchRecord[]> {
    const storedRecords = parseMaybeJson(await Iot.appManager.getExeciseDatas(shouldGetUploaded));
    const records = this.rejectedRecords.selectBatch(
      storedRecords.filter((record) => !this.claimedKeys.has(getRecordKey(record))),
    );
    for (const record of records) {
      this.claimedKeys.add(getRecordKey(record));
      this.deviceIds.add(record.devId.toLowerCase());
    }
    this.log(`${records.length} of ${storedRecords.length} records are to be uploaded`);
    return records;
  }

  /** Uploads records without tracks. The cloud stores all or none. */
  private async _onUploadData(session: UserSession, samples: readonly StoredWatchRecord[]): Promise<void> {
    const recordUploads = createRecordUploads(samples, [...this.deviceIds]);
    await callCloudAs<SessionParams, unknown>(
      session,
      (params, onSuccess, onFailure) =>
        this.watchFetchAccess._onUploadHistoryData(params, recordUploads, onSuccess, onFailure),
      {},
    );
    this.log(`${samples.length} records were uploaded`);
    await this._onDeleteExerciseData(samples);
  }

  /** Uploads a workout with its track. If the cloud rejects the track, uploads the workout without it. */
  private async _onUploadGpsData(session: UserSession, record: StoredWatchRecord): Promise<void> {
    const functionData = getRecordHexData(record);
    const sportCode = Number.parseInt(functionData.slice(12, 14), 16);
    const workout = {
      sportType: this.watchSportTypeUtil._getMotionTypeTag(sportCode),
      functionData,
      deviceId: record.devId.toLowerCase(),
      fileName: getFileName(record.fileName),
    };
    const trackPath = await findTrackPath(record);
    if (!trackPath && Date.now() - getRecordStartMs(record) < MAX_TRACK_DELAY_MS) {
      throw new Error('the track is still missing');
    }
    await uploadWorkout(session, workout, trackPath).catch((failure) => {
      const isTrackRejected = trackPath && INVALID_CONTENT_CODES.includes(Number(getErrorCode(failure)));
      // If a workout is uploaded without its track, the user can never see its route. So only do this if the cloud has
      // accepted other records. Otherwise, it may be out of order, and may accept the track later.
      if (!isTrackRejected || !this.rejectedRecords.hasAcceptedRecords) throw failure;
      return uploadWorkout(session, workout);
    });
    await this._onDeleteExerciseData([record]);
  }

  /** Deletes uploaded records from the phone. */
  private async _onDeleteExerciseData(records: readonly StoredWatchRecord[]): Promise<void> {
    try {
      await Iot.appManager.deleteConfigs(records.map(createDeletionEntry));
      for (const { fileName } of records.filter(({ hasGps }) => hasGps)) {
        await Iot.devicesManager.deleteFile('', phone.os === 'ios' ? getFileName(fileName) : fileName);
      }
    } catch {
      this.log('uploaded records could not be deleted');
    }
  }

  /** Lets the next upload start. */
  private _finishUpload(): void {
    this.isUploading = false;
    this._closeUploadStateTimeout();
  }

  /** Calls `onTimeout` if the upload takes too long. */
  private _openUploadStateTimeout(tenths: number, onTimeout: () => void): void {
    this._closeUploadStateTimeout();
    this.resetTimeout = backgroundClock.setTimeout(onTimeout, tenths * TENTH_OF_SECOND_MS);
  }

  /** Cancels the timeout. */
  private _closeUploadStateTimeout(): void {
    if (this.resetTimeout !== undefined) backgroundClock.clearTimeout(this.resetTimeout);
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('WatchDataUpload', message);
  }
}

/**
 * Returns the path of a workout's track file, or undefined if the file is missing. On iOS, the file has to be found by
 * its name, because the app's files move with every update.
 */
async function findTrackPath({ fileName }: StoredWatchRecord): Promise<string | undefined> {
  const name = getFileName(fileName).slice(0, -'.txt'.length);
  const path =
    phone.os === 'ios' ? await Iot.devicesManager.checkSportGpsPath(name).catch(() => '') : fileName;
  const hasFile = path && (await FileStore.exists(path).catch(() => true));
  return hasFile ? path : undefined;
}
