import { showError } from '../../app/widgets/showError';
import { toastLong, toastShort } from '../../app/widgets/toast';
import { getCurrentSession } from '../../cloud/UserSession';
import { SportFunctionType } from '../../device/enumerations';
import { SportTrajectoryPresence } from '../../device/SportTrajectoryPresence';
import { SportTagType } from '../../device/sportTypes';
import { phoneTrack } from '../../device/trackFormats';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { Strings } from '../../i18n/lookup';
import { appEvents } from '../../platform/events';
import { FileStore } from '../../platform/FileStore';
import {
  dropPhoneWorkout,
  type FreshWorkout,
  isOnlyInMemory,
  keepDraft,
  keepPhoneWorkout,
  newWorkoutId,
} from '../phoneWorkouts';
import { uploadPhoneWorkout } from '../uploadPhoneWorkouts';
import { activeTime, type Course, isOver, nextCourse } from './course';
import type { ExerciseCore } from './ExerciseCore';
import { paceOf } from './figures';
import type { Measuring } from './Measuring';
import type { WatchLink } from './WatchLink';
import { workoutRecord } from './workoutRecord';

/** Events name the watch's functions in decimal. */
const WORKOUTS = String(Number.parseInt(SportFunctionType.motion_mode, 16));

/** In the name of a track whose end is still open. */
const OPEN_END = 0;

const toSeconds = (ms: number) => Math.floor(ms / 1000);

/** Turns a workout into a record that outlives the screen, the app and the network. */
export class Saving {
  private readonly id = newWorkoutId();
  /** Phones end apps without asking: until the workout is over, this is what would be left of it. */
  private draft: Promise<FreshWorkout | undefined> = Promise.resolve(undefined);

  /** Whether the workout's screen closes before the upload has ended. A failure then has to say what has failed. */
  isInBackground = false;

  constructor(
    private readonly exercise: ExerciseCore,
    private readonly measuring: Measuring,
    private readonly link: WatchLink,
  ) {}

  get isOnlyInMemory(): boolean {
    return isOnlyInMemory(this.id);
  }

  /** Keeps the workout as far as it has come. */
  keepDraft(): void {
    const { state, clock } = this.exercise;
    const metres = state.distanceKm * 1000;
    const course = nextCourse(state.course, { what: 'ended without asking', metres }, clock.now());
    if (isOver(state.course) || course.phase !== 'finishing') return;
    this.draft = this.replaceDraft(this.draft, course);
  }

  private async replaceDraft(before: Promise<FreshWorkout | undefined>, course: Course) {
    const former = await before;
    const draft = await this.workout(course, OPEN_END, former);
    if (!draft) return former;
    try {
      await keepDraft(draft);
      return draft;
    } catch {
      this.exercise.log('the phone has no room for a draft');
      // Its track may be there all the same, and is to go with the workout.
      return former ?? draft;
    }
  }

  async forgetDraft(): Promise<void> {
    const draft = await this.draft;
    if (draft) await dropPhoneWorkout(draft);
  }

  /** Keeps the workout, brings it to the cloud, and tells its user how that went, also on another page. */
  async save(): Promise<void> {
    const signIn = getCurrentSession();
    const workout = await this.keep();
    if (!workout) return;
    try {
      await uploadPhoneWorkout(workout, signIn);
      if (!signIn.hasEnded) toastShort(Strings('Sports_upload_succeeded'));
    } catch (failure) {
      if (signIn.hasEnded) return;
      showError(failure, (reason) =>
        toastLong(this.isInBackground ? `${Strings('not_uploaded_yet')}: ${reason}` : reason),
      );
    }
  }

  /** Keeps the finished workout, in place of its draft, and shows it on the home tab; none when no record can hold it. */
  async keep(): Promise<FreshWorkout | undefined> {
    const { exercise } = this;
    const { course } = exercise.state;
    const end = toSeconds(exercise.time.onPhone(course.endedAt));
    const workout = await this.workout(course, end, await this.draft);
    if (!workout) {
      exercise.log('no record can hold this workout');
      toastLong(Strings('parsed_to_illegal_data'));
      return undefined;
    }
    const event = { category: WORKOUTS, result: '', battery: '', status: '' };
    appEvents.emit('DeviceBaseEvent', { ...event, value: JSON.stringify([workout.functionData]) });
    await keepPhoneWorkout(workout).catch(() => {
      exercise.log('the phone has no room for the workout: only the memory holds it');
      toastLong(Strings('phone_is_full'));
    });
    return workout;
  }

  private async workout(
    course: Course,
    trackEnd: number,
    draft: FreshWorkout | undefined,
  ): Promise<FreshWorkout | undefined> {
    const { params, sport, time } = this.exercise;
    const functionData = this.record(course);
    if (!functionData) return undefined;
    const start = toSeconds(time.onPhone(course.startedAt));
    const fileName = `${start}_${trackEnd}.txt`;
    return {
      id: this.id,
      userId: String(params.loginInfo.userVO.userId),
      sportType: new WatchSportTypeUtil()._getMotionTypeTag(sport.sportHexTag),
      functionData,
      path: `${FileStore.documents}/${fileName}`.replace(/^\//, 'file:///'),
      fileName,
      deviceId: '',
      ...(await this.writeTrack(start, trackEnd)),
      // A clock that was put back has moved the start, and the name of the file with it.
      ...(draft && draft.fileName !== fileName && { draftFile: draft.fileName }),
    };
  }

  /** Holds what stands on the screen. */
  private record(course: Course): string | undefined {
    const { exercise, link } = this;
    const { distanceKm, calory, totalSteps } = exercise.state;
    const { sportHexTag, movement } = exercise.sport;
    const duration = toSeconds(activeTime(course, course.endedAt));
    return workoutRecord({
      start: toSeconds(exercise.time.onPhone(course.startedAt)),
      end: toSeconds(exercise.time.onPhone(course.endedAt)),
      duration,
      sportCode: sportHexTag,
      movement,
      heartRates: link.heartRates,
      calories: calory,
      steps: totalSteps,
      metres: Math.round(distanceKm * 1000),
      pace: paceOf(distanceKm, duration) ?? 0,
    });
  }

  /** Gives the track back where the phone has no room for its file. */
  private async writeTrack(start: number, end: number): Promise<Pick<FreshWorkout, 'track'>> {
    const isIndoor = this.exercise.sport.sportHexTag === SportTagType.indoor_running;
    const points = isIndoor ? [] : this.measuring.track.points;
    let isWritten = false;
    await new SportTrajectoryPresence()._onWriteTrajectoryDataList(points, start, end, () => {
      isWritten = true;
    });
    return isWritten ? {} : { track: phoneTrack(points) };
  }
}
