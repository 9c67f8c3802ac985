import { showError } from '../../app/widgets/showError';
import { toastLong, toastShort } from '../../app/widgets/toast';
import { getCurrentSession } from '../../cloud/UserSession';
import { SportFunctionType } from '../../device/enumerations';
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

const toSeconds = (ms: number) => Math.floor(ms / 1000);

/** Saves a workout so that it isn't lost if the screen is closed, the app ends, or there is no network. */
export class WorkoutSaver {
  private readonly workoutId = createWorkoutId();
  /** The URI of the workout's track file. */
  private readonly path = `file://${FileStore.documentsFolder}/${this.workoutId}.txt`;
  /** Resolves when the last draft has been saved. */
  private draftPromise = Promise.resolve();

  constructor(
    private readonly workoutModel: WorkoutModel,
    private readonly phoneTracker: PhoneTracker,
    private readonly watchSync: WatchSync,
  ) {}

  /** Stores the current state of the workout as a draft. If the system ends the app, the draft is uploaded later. */
  saveDraft(): void {
    const { state, workoutClock } = this.workoutModel;
    const metres = state.distanceKm * 1000;
    const status = applyEvent(state.status, { type: 'ended automatically', metres }, workoutClock.now());
    if (hasEnded(state.status) || status.phase !== 'finishing') return;
    const draft = this.createPendingWorkout(status);
    if (!draft) return;
    this.draftPromise = saveWorkoutDraft(draft).catch(() =>
      this.workoutModel.log('the draft could not be stored'),
    );
  }

  deleteDraft(): Promise<void> {
    return removePendingWorkout({ id: this.workoutId, path: this.path });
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
        const message = `${Strings('not_uploaded_yet')}: ${reason}`;
        // If the phone's storage is full, the app has just shown a message about that. This message may replace it
        // before the user has read it, so it repeats that text.
        toastLong(isWorkoutOnlyInMemory(workout.id) ? `${message}\n${Strings('phone_is_full')}` : message);
      });
    }
  }

  /**
   * Stores the finished workout in place of its draft, and shows it on the home tab. Returns undefined if the workout
   * doesn't fit into a record.
   */
  async saveWorkout(): Promise<PendingWorkout | undefined> {
    const { workoutModel } = this;
    await this.draftPromise;
    const workout = this.createPendingWorkout(workoutModel.state.status);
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

  /** Returns undefined if the workout doesn't fit into a record. */
  private createPendingWorkout(status: WorkoutStatus): PendingWorkout | undefined {
    const { params, sport, workoutClock } = this.workoutModel;
    const start = toSeconds(workoutClock.toPhoneTime(status.startedAt));
    const end = toSeconds(workoutClock.toPhoneTime(status.endedAt));
    const functionData = this.createHexRecord(start, end, toSeconds(getActiveMs(status, status.endedAt)));
    if (!functionData) return undefined;
    const isIndoor = sport.sportHexTag === SportTagType.indoor_running;
    return {
      id: this.workoutId,
      userId: String(params.loginInfo.userVO.userId),
      sportType: new WatchSportTypeUtil()._getMotionTypeTag(sport.sportHexTag),
      functionData,
      path: this.path,
      fileName: `${start}_${end}.txt`,
      deviceId: '',
      track: encodePhoneTrack(isIndoor ? [] : this.phoneTracker.route.reachablePoints),
    };
  }

  /** Creates a record with the values that are shown on the screen. */
  private createHexRecord(start: number, end: number, duration: number): string | undefined {
    const { workoutModel, watchSync } = this;
    const { distanceKm, calory, totalSteps } = workoutModel.state;
    const { sportHexTag, movement } = workoutModel.sport;
    return encodeWorkoutRecord({
      start,
      end,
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
}
