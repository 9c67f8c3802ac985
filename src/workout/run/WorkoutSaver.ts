import { showError } from '../../app/widgets/showError';
import { toastLong, toastShort } from '../../app/widgets/toast';
import { getCurrentSession } from '../../cloud/UserSession';
import { SportFunctionType } from '../../device/enumerations';
import { SportTrajectoryPresence } from '../../device/SportTrajectoryPresence';
import { SportTagType } from '../../device/sportTypes';
import { encodePhoneTrack } from '../../device/trackFormats';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { Strings } from '../../i18n/lookup';
import { appEvents } from '../../platform/events';
import { FileStore } from '../../platform/FileStore';
import {
  createWorkoutId,
  isWorkoutOnlyInMemory,
  type PendingWorkout,
  removePendingWorkout,
  savePendingWorkout,
  saveWorkoutDraft,
} from '../pendingWorkouts';
import { uploadPendingWorkout } from '../uploadPendingWorkouts';
import { encodeWorkoutRecord } from './encodeWorkoutRecord';
import type { PhoneTracker } from './PhoneTracker';
import type { WatchSync } from './WatchSync';
import type { WorkoutModel } from './WorkoutModel';
import { getPace } from './workoutCalculations';
import { applyEvent, getActiveMs, hasEnded, type WorkoutStatus } from './workoutStatus';

/** The record type of workouts. Events contain it as a decimal number. */
const WORKOUT_CATEGORY = String(Number.parseInt(SportFunctionType.motion_mode, 16));

/** Used in the name of a draft's track file, because the end time isn't known yet. */
const UNKNOWN_END = 0;

const toSeconds = (ms: number) => Math.floor(ms / 1000);

/** Saves a workout so that it isn't lost if the screen is closed, the app ends, or there is no network. */
export class WorkoutSaver {
  private readonly workoutId = createWorkoutId();
  /** The last draft that was stored. If the system ends the app, this draft is uploaded later. */
  private draftPromise: Promise<PendingWorkout | undefined> = Promise.resolve(undefined);

  /** Whether the screen has stopped waiting for the upload. An error message then also has to say what has failed. */
  isUploadInBackground = false;

  constructor(
    private readonly workoutModel: WorkoutModel,
    private readonly phoneTracker: PhoneTracker,
    private readonly watchSync: WatchSync,
  ) {}

  get isWorkoutOnlyInMemory(): boolean {
    return isWorkoutOnlyInMemory(this.workoutId);
  }

  /** Stores the current state of the workout as a draft. */
  saveDraft(): void {
    const { state, clock } = this.workoutModel;
    const metres = state.distanceKm * 1000;
    const status = applyEvent(state.status, { type: 'ended automatically', metres }, clock.now());
    if (hasEnded(state.status) || status.phase !== 'finishing') return;
    this.draftPromise = this.replaceDraft(this.draftPromise, status);
  }

  private async replaceDraft(
    previousDraftPromise: Promise<PendingWorkout | undefined>,
    status: WorkoutStatus,
  ) {
    const previousDraft = await previousDraftPromise;
    const draft = await this.createPendingWorkout(status, UNKNOWN_END, previousDraft);
    if (!draft) return previousDraft;
    try {
      await saveWorkoutDraft(draft);
      return draft;
    } catch {
      this.workoutModel.log('the draft could not be stored');
      // The draft's track file may exist anyway. Keep its name, so that the file is deleted later.
      return previousDraft ?? draft;
    }
  }

  async deleteDraft(): Promise<void> {
    const draft = await this.draftPromise;
    if (draft) await removePendingWorkout(draft);
  }

  /** Saves and uploads the workout, and shows the result. The user may already be on another screen. */
  async saveAndUpload(): Promise<void> {
    const session = getCurrentSession();
    const workout = await this.saveWorkout();
    if (!workout) return;
    try {
      await uploadPendingWorkout(workout, session);
      if (!session.hasEnded) toastShort(Strings('Sports_upload_succeeded'));
    } catch (failure) {
      if (session.hasEnded) return;
      showError(failure, (reason) => {
        const message = this.isUploadInBackground ? `${Strings('not_uploaded_yet')}: ${reason}` : reason;
        // If the phone's storage is full, the app has just shown a message about that. This message may replace it
        // before the user has read it, so it repeats that text.
        toastLong(this.isWorkoutOnlyInMemory ? `${message}\n${Strings('phone_is_full')}` : message);
      });
    }
  }

  /**
   * Stores the finished workout in place of its draft, and shows it on the home tab. Returns undefined if the workout
   * doesn't fit into a record.
   */
  async saveWorkout(): Promise<PendingWorkout | undefined> {
    const { workoutModel } = this;
    const { status } = workoutModel.state;
    const end = toSeconds(workoutModel.workoutClock.toPhoneTime(status.endedAt));
    const workout = await this.createPendingWorkout(status, end, await this.draftPromise);
    if (!workout) {
      workoutModel.log('the workout does not fit into a record');
      toastLong(Strings('parsed_to_illegal_data'));
      return undefined;
    }
    const event = { category: WORKOUT_CATEGORY, result: '', battery: '', status: '' };
    appEvents.emit('DeviceBaseEvent', { ...event, value: JSON.stringify([workout.functionData]) });
    await savePendingWorkout(workout).catch(() => {
      workoutModel.log('the workout could not be stored, it exists only in memory');
      toastLong(Strings('phone_is_full'));
    });
    return workout;
  }

  /**
   * Writes the track to a file, and returns the workout that refers to it. Returns undefined if the workout doesn't fit
   * into a record.
   */
  private async createPendingWorkout(
    status: WorkoutStatus,
    trackEnd: number,
    draft: PendingWorkout | undefined,
  ): Promise<PendingWorkout | undefined> {
    const { params, sport, workoutClock } = this.workoutModel;
    const functionData = this.createHexRecord(status);
    if (!functionData) return undefined;
    const start = toSeconds(workoutClock.toPhoneTime(status.startedAt));
    const fileName = `${start}_${trackEnd}.txt`;
    return {
      id: this.workoutId,
      userId: String(params.loginInfo.userVO.userId),
      sportType: new WatchSportTypeUtil()._getMotionTypeTag(sport.sportHexTag),
      functionData,
      path: `${FileStore.documentsFolder}/${fileName}`.replace(/^\//, 'file:///'),
      fileName,
      deviceId: '',
      ...(await this.saveTrack(start, trackEnd)),
      // If the phone's clock was set back, the start time has changed, and so has the file name.
      ...(draft && draft.fileName !== fileName && { draftFileName: draft.fileName }),
    };
  }

  /** Creates a record with the values that are shown on the screen. */
  private createHexRecord(status: WorkoutStatus): string | undefined {
    const { workoutModel, watchSync } = this;
    const { distanceKm, calory, totalSteps } = workoutModel.state;
    const { sportHexTag, movement } = workoutModel.sport;
    const duration = toSeconds(getActiveMs(status, status.endedAt));
    return encodeWorkoutRecord({
      start: toSeconds(workoutModel.workoutClock.toPhoneTime(status.startedAt)),
      end: toSeconds(workoutModel.workoutClock.toPhoneTime(status.endedAt)),
      duration,
      sportCode: sportHexTag,
      movement,
      heartRates: watchSync.heartRates,
      calories: calory,
      steps: totalSteps,
      metres: Math.round(distanceKm * 1000),
      pace: getPace(distanceKm, duration) ?? 0,
    });
  }

  /** Writes the track to a file. Returns the track if the phone couldn't write it. */
  private async saveTrack(start: number, end: number): Promise<Pick<PendingWorkout, 'track'>> {
    const isIndoor = this.workoutModel.sport.sportHexTag === SportTagType.indoor_running;
    const points = isIndoor ? [] : this.phoneTracker.route.reachablePoints;
    let isWritten = false;
    await new SportTrajectoryPresence()._onWriteTrajectoryDataList(points, start, end, () => {
      isWritten = true;
    });
    return isWritten ? {} : { track: encodePhoneTrack(points) };
  }
}
