import { toastLong, toastShort } from '../../app/widgets/toast';
import type { CloudFailure } from '../../cloud/http';
import { SportFunctionType } from '../../device/enumerations';
import { SportTrajectoryPresence } from '../../device/SportTrajectoryPresence';
import { SportTagType } from '../../device/sportTypes';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { Strings } from '../../i18n/lookup';
import { appEvents } from '../../platform/events';
import { keepPhoneWorkout, type SportPhoneRecord } from '../phoneWorkouts';
import { uploadPhoneWorkout } from '../uploadPhoneWorkouts';
import type { ExerciseCore } from './ExerciseCore';
import { paceOf } from './figures';
import type { Measuring } from './Measuring';
import type { WatchLink } from './WatchLink';
import { workoutRecord } from './workoutRecord';

/** Events name the watch's functions in decimal. */
const WORKOUTS = String(Number.parseInt(SportFunctionType.motion_mode, 16));

const toSeconds = (ms: number) => Math.floor(ms / 1000);

/** Turns a finished workout into a record that outlives the screen, the app and the network. */
export class Saving {
  constructor(
    private readonly exercise: ExerciseCore,
    private readonly measuring: Measuring,
    private readonly link: WatchLink,
  ) {}

  /** Keeps the workout on the phone and shows it on the home tab; none when no record can hold it. */
  async keep(): Promise<SportPhoneRecord | undefined> {
    const functionData = this.record();
    const path = await this.writeTrack();
    if (!functionData) {
      this.exercise.log('no record can hold this workout');
      return undefined;
    }
    const event = { category: WORKOUTS, result: '', battery: '', status: '' };
    appEvents.emit('DeviceBaseEvent', { ...event, value: JSON.stringify([functionData]) });
    const workout: SportPhoneRecord = {
      userId: String(this.exercise.params.loginInfo.userVO.userId),
      sportType: new WatchSportTypeUtil()._getMotionTypeTag(this.exercise.sport.sportHexTag),
      functionData,
      path: path && (path.startsWith('file://') ? path : `file://${path}`),
      fileName: path.slice(path.lastIndexOf('/') + 1),
      deviceId: '',
    };
    // Without room on the phone the cloud may still take it.
    await keepPhoneWorkout(workout).catch(() => this.exercise.log('the phone has no room for the workout'));
    return workout;
  }

  /** Keeps the workout, brings it to the cloud, and says how that went. */
  async save(): Promise<void> {
    const workout = await this.keep();
    if (!workout) {
      toastLong(Strings('parsed_to_illegal_data'));
      return;
    }
    try {
      await uploadPhoneWorkout(workout);
      toastShort(Strings('Sports_upload_succeeded'));
    } catch (failure) {
      toastLong((failure as CloudFailure).message || Strings('network_error'));
    }
  }

  private record(): string | undefined {
    const { exercise, link } = this;
    const { course, distanceKm, calory, totalSteps } = exercise.state;
    const { sportHexTag, movement } = exercise.sport;
    return workoutRecord({
      start: toSeconds(course.startedAt),
      end: toSeconds(course.endedAt),
      duration: exercise.seconds,
      sportCode: sportHexTag,
      movement,
      heartRates: link.heartRates,
      calories: calory,
      steps: totalSteps,
      // Kilometres made of whole metres may lie a hair below them.
      metres: Math.round(distanceKm * 1e6) / 1e3,
      pace: paceOf(distanceKm, exercise.seconds) ?? 0,
    });
  }

  /** The path of the track's file; none when it can't be written, which must not cost the workout. */
  private async writeTrack(): Promise<string> {
    const { course } = this.exercise.state;
    const isIndoor = this.exercise.sport.sportHexTag === SportTagType.indoor_running;
    const points = isIndoor ? [] : this.measuring.track.points;
    let path = '';
    await new SportTrajectoryPresence()._onWriteTrajectoryDataList(
      points,
      toSeconds(course.startedAt),
      toSeconds(course.endedAt),
      (written) => {
        path = written;
      },
    );
    return path;
  }
}
