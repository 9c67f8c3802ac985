import type { SessionParams } from '../../cloud/access/requestHelpers';
import type { RecordReport } from '../../cloud/access/VmMotionMonitoringAccess';
import { callCloudAs, type Request } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { getCurrentSession, type UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { backgroundClock, type Clock, type Timer } from '../../platform/clock';
import { ONE_DAY_MILLISECONDS } from '../../platform/dates/calendar';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { parseMaybeJson } from '../../platform/native/nativeResults';
import type { StoredWatchRecord } from '../../platform/native/phoneServices';
import { phone } from '../../platform/phone';
import { uploadWaitingWorkouts } from '../../workout/uploadPhoneWorkouts';
import { workoutForm } from '../../workout/workoutForm';
import { deletionEntry, lastSegment, recordKey, recordStart, recordText, reportsOf } from './storedRecords';

/** Told once the cloud has stored records. `isWhole` is false as long as tracks of workouts are still to follow. */
type OnCode = (code: 2000, uploaded: readonly RecordReport[], isWhole: boolean) => void;

export const LARGEST_PASS = 2000;
const TENTH_OF_SECOND = 100;
/** In tenths of a second. A pass that takes longer no longer holds up the next one. */
const LONGEST_WAIT = 60;
/** A workout whose track has not come by then goes without. */
const LONGEST_WAIT_FOR_TRACK = ONE_DAY_MILLISECONDS;

/**
 * Moves the records that the phone has fetched from its watches to the cloud. The phone keeps each one until
 * the cloud has it, so a pass may fail or be cut off anywhere: the next one goes on.
 */
export class WatchDataUpload {
  private readonly watchFetchAccess = new VmWatchFetchAccess();
  private readonly watchSportTypeUtil = new WatchSportTypeUtil();
  /** In the order in which the watches' first records came. */
  private readonly deviceIds = new Set<string>();
  /** What passes that still run are sending, and what the cloud has though the phone may still list it. */
  private readonly underWay = new Set<string>();
  private readonly uploaded = new Set<string>();
  private isUploading = false;
  /** Somebody has asked while a pass was running: more records may have come since it began. */
  private isWantedAgain = false;
  private end = Promise.resolve();
  private resetTimeout: Timer | undefined;

  constructor(private readonly clock: Clock = backgroundClock) {}

  /** Resolves when all has gone up that waits now, or when that has failed. */
  _onUploadExerciseData(
    loginInfo: LoginInfo | undefined,
    _language: string,
    query: boolean,
    onCode: OnCode,
  ): Promise<void> {
    if (!loginInfo) return Promise.resolve();
    this._openUploadStateTimeout(LONGEST_WAIT, () => {
      this.isUploading = false;
    });
    if (this.isUploading) {
      this.isWantedAgain = true;
    } else {
      this.isUploading = true;
      this.end = this.runPasses(loginInfo, query, onCode);
    }
    return this.end;
  }

  private async runPasses(loginInfo: LoginInfo, query: boolean, onCode: OnCode): Promise<void> {
    // Whoever signs in meanwhile, these passes belong to the user of now.
    const signIn = getCurrentSession();
    do {
      this.isWantedAgain = false;
      await Promise.all([
        this.runPass(signIn, query, onCode),
        uploadWaitingWorkouts(String(loginInfo.userVO.userId), signIn),
      ]);
    } while (this.isWantedAgain);
    this._finishUpload();
  }

  private async runPass(signIn: UserSession, query: boolean, onCode: OnCode): Promise<void> {
    const records = await this.takeRecords(query).catch((error: Error) => {
      this.log(`upload error: ${error.message}`);
      return [];
    });
    // A month of records takes a while to read: taps come first, then the upload.
    await new Promise<void>((resolve) => this.clock.setTimeout(resolve, 0));
    try {
      await this.send(signIn, records, onCode);
    } finally {
      for (const record of records) this.underWay.delete(recordKey(record));
    }
  }

  private async send(
    signIn: UserSession,
    records: readonly StoredWatchRecord[],
    onCode: OnCode,
  ): Promise<void> {
    const samples = records.filter(({ hasGps }) => !hasGps);
    const workouts = records.filter(({ hasGps }) => hasGps);
    if (await this._onUploadData(signIn, this.reportsOf(samples))) {
      await this._onDeleteExerciseData(samples);
      if (workouts.length > 0) onCode(2000, this.reportsOf(samples), false);
    }
    for (const workout of workouts) {
      await this._onUploadGpsData(signIn, workout).catch((error: Error) =>
        this.log(`a workout was not uploaded: ${error.message}`),
      );
    }
    const uploaded = records.filter((record) => this.uploaded.has(recordKey(record)));
    if (uploaded.length > 0) onCode(2000, this.reportsOf(uploaded), true);
  }

  private reportsOf(records: readonly StoredWatchRecord[]): RecordReport[] {
    return reportsOf(records, [...this.deviceIds]);
  }

  /** The oldest records that nobody is sending yet. */
  private async takeRecords(query: boolean): Promise<StoredWatchRecord[]> {
    const stored = parseMaybeJson(await Iot.appManager.getExeciseDatas(query));
    const records: StoredWatchRecord[] = [];
    const leftovers: StoredWatchRecord[] = [];
    for (const record of stored) {
      const key = recordKey(record);
      if (this.uploaded.has(key)) {
        leftovers.push(record);
      } else if (records.length < LARGEST_PASS && !this.underWay.has(key)) {
        records.push(record);
        this.underWay.add(key);
        this.deviceIds.add(record.devId.toLowerCase());
      }
    }
    this.log(`${records.length} of ${stored.length} records are to be uploaded`);
    if (leftovers.length > 0) void this._onDeleteExerciseData(leftovers);
    return records;
  }

  /** Whether the cloud has stored them; it takes all or none. */
  private async _onUploadData(signIn: UserSession, reports: RecordReport[]): Promise<boolean> {
    if (reports.length === 0) return false;
    const isDone = await this.isTaken(signIn, (session, onReply, onFailure) =>
      this.watchFetchAccess._onUploadHistoryData(session, reports, onReply, onFailure),
    );
    this.log(`the records were ${isDone ? '' : 'not '}uploaded`);
    return isDone;
  }

  private async _onUploadGpsData(signIn: UserSession, workout: StoredWatchRecord): Promise<void> {
    const functionData = recordText(workout);
    const sportType = this.watchSportTypeUtil._getMotionTypeTag(
      Number.parseInt(functionData.slice(12, 14), 16),
    );
    const upload = {
      path: await trackPath(workout).catch(() => ''),
      fileName: lastSegment(workout.fileName),
      functionData,
      deviceId: workout.devId.toLowerCase(),
    };
    const send = async (form: FormData) =>
      this.isTaken(signIn, (session, onReply, onFailure) =>
        this.watchFetchAccess._onAddUserMotionTrajectory({ ...session, sportType }, form, onReply, onFailure),
      );
    const isThere = upload.path !== '' && (await FileStore.exists(upload.path).catch(() => true));
    if (!isThere && this.clock.now() - recordStart(workout) < LONGEST_WAIT_FOR_TRACK) {
      throw new Error('its track is not there yet');
    }
    const isDone = await send(await workoutForm(isThere ? upload : { ...upload, track: '' }));
    if (isDone) await this._onDeleteExerciseData([workout]);
  }

  private isTaken(signIn: UserSession, request: Request<SessionParams, unknown>): Promise<boolean> {
    return callCloudAs(signIn, request, {}).then(
      () => true,
      () => false,
    );
  }

  /** The phone keeps nothing of what the cloud has. */
  private async _onDeleteExerciseData(records: readonly StoredWatchRecord[]): Promise<void> {
    for (const record of records) this.uploaded.add(recordKey(record));
    try {
      await Iot.appManager.deleteConfigs(records.map(deletionEntry));
      for (const { fileName } of records.filter(({ hasGps }) => hasGps)) {
        await Iot.devicesManager.deleteFile('', phone.kind === 'ios' ? lastSegment(fileName) : fileName);
      }
    } catch {
      this.log('uploaded records could not be deleted');
    }
  }

  private _finishUpload(): void {
    this.isUploading = false;
    this._closeUploadStateTimeout();
  }

  private _openUploadStateTimeout(tenths: number, onTimeout: () => void): void {
    this._closeUploadStateTimeout();
    this.resetTimeout = this.clock.setTimeout(onTimeout, tenths * TENTH_OF_SECOND);
  }

  private _closeUploadStateTimeout(): void {
    if (this.resetTimeout !== undefined) this.clock.clearTimeout(this.resetTimeout);
    this.resetTimeout = undefined;
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('WatchDataUpload', message);
  }
}

/** iOS moves the app's files with every update, so it has to look a track up by its name. */
async function trackPath({ fileName }: StoredWatchRecord): Promise<string> {
  if (phone.kind !== 'ios') return fileName;
  return Iot.devicesManager.checkSportGpsPath(lastSegment(fileName).slice(0, -'.txt'.length));
}
