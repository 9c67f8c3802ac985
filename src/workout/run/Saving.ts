import { tellFailure } from '../../app/widgets/tellFailure';
import { toastLong, toastShort } from '../../app/widgets/toast';
import { currentSignIn } from '../../cloud/SignIn';
import { SportFunctionType } from '../../device/enumerations';
import { SportTrajectoryPresence } from '../../device/SportTrajectoryPresence';
import { SportTagType } from '../../device/sportTypes';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { Strings } from '../../i18n/lookup';
import { appEvents } from '../../platform/events';
import { FileStore } from '../../platform/FileStore';
import { dropDraft, keepDraft, keepPhoneWorkout, type SportPhoneRecord, trackOf } from '../phoneWorkouts';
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
  /** Phones end apps without asking: until the workout is over, this is what would be left of it. */
  private draft: Promise<SportPhoneRecord | undefined> = Promise.resolve(undefined);

  constructor(
    private readonly exercise: ExerciseCore,
    private readonly measuring: Measuring,
    private readonly link: WatchLink,
  ) {}

  /** Keeps the workout as far as it has come. */
  keepDraft(): void {
    const { state, clock } = this.exercise;
    const end = { what: 'ended without asking', metres: state.distanceKm * 1000 } as const;
    const course = nextCourse(state.course, end, clock.now());
    if (isOver(state.course) || course.phase !== 'finishing') return;
    this.draft = this.workout(course, OPEN_END).then(async (draft) => {
      if (draft) await keepDraft(draft).catch(() => this.exercise.log('the phone has no room for a draft'));
      return draft;
    });
  }

  async forgetDraft(): Promise<void> {
    const draft = await this.draft;
    this.draft = Promise.resolve(undefined);
    if (!draft) return;
    await dropDraft().catch(() => {});
    await FileStore.remove(trackOf(draft)).catch(() => {});
  }

  /** Keeps the finished workout and shows it on the home tab; none when no record can hold it. */
  async keep(): Promise<SportPhoneRecord | undefined> {
    const { exercise } = this;
    const { course } = exercise.state;
    const workout = await this.workout(course, toSeconds(course.endedAt));
    if (!workout) {
      exercise.log('no record can hold this workout');
      return undefined;
    }
    const event = { category: WORKOUTS, result: '', battery: '', status: '' };
    appEvents.emit('DeviceBaseEvent', { ...event, value: JSON.stringify([workout.functionData]) });
    await this.draft;
    // Without room on the phone the cloud may still take it. Until then the draft is all that there is.
    await keepPhoneWorkout(workout).then(
      () => this.forgetDraft(),
      () => exercise.log('the phone has no room for the workout: its draft stays'),
    );
    return workout;
  }

  /** Keeps the workout, brings it to the cloud, and says how that went. */
  async save(): Promise<void> {
    const signIn = currentSignIn();
    const workout = await this.keep();
    if (!workout) {
      toastLong(Strings('parsed_to_illegal_data'));
      return;
    }
    try {
      await uploadPhoneWorkout(workout, signIn);
      await this.forgetDraft();
      toastShort(Strings('Sports_upload_succeeded'));
    } catch (failure) {
      tellFailure(failure, toastLong);
    }
  }

  private async workout(course: Course, trackEnd: number): Promise<SportPhoneRecord | undefined> {
    const { params, sport } = this.exercise;
    const functionData = this.record(course);
    if (!functionData) return undefined;
    const path = await this.writeTrack(toSeconds(course.startedAt), trackEnd);
    return {
      userId: String(params.loginInfo.userVO.userId),
      sportType: new WatchSportTypeUtil()._getMotionTypeTag(sport.sportHexTag),
      functionData,
      path: path.replace(/^\//, 'file:///'),
      fileName: path.slice(path.lastIndexOf('/') + 1),
      deviceId: '',
    };
  }

  private record(course: Course): string | undefined {
    const { exercise, link } = this;
    const { distanceKm, calory, totalSteps } = exercise.state;
    const { sportHexTag, movement } = exercise.sport;
    const duration = toSeconds(activeTime(course, course.endedAt));
    return workoutRecord({
      start: toSeconds(course.startedAt),
      end: toSeconds(course.endedAt),
      duration,
      sportCode: sportHexTag,
      movement,
      heartRates: link.heartRates,
      calories: calory,
      steps: totalSteps,
      // Kilometres made of whole metres may lie a hair below them.
      metres: Math.round(distanceKm * 1e6) / 1e3,
      pace: paceOf(distanceKm, duration) ?? 0,
    });
  }

  /** The path of the track's file; none when it can't be written, which must not cost the workout. */
  private async writeTrack(start: number, end: number): Promise<string> {
    const isIndoor = this.exercise.sport.sportHexTag === SportTagType.indoor_running;
    const points = isIndoor ? [] : this.measuring.track.points;
    let path = '';
    await new SportTrajectoryPresence()._onWriteTrajectoryDataList(points, start, end, (written) => {
      path = written;
    });
    return path;
  }
}
