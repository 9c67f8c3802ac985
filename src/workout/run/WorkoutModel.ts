import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { ScreenModel } from '../../platform/ScreenModel';
import { getPhoneSport } from '../phoneSports';
import type { SetTargetType } from '../SetTargetType';
import { WorkoutClock } from './WorkoutClock';
import { initialWorkoutState, type WorkoutState } from './workoutState';
import { getActiveMs } from './workoutStatus';

/** The options that the start tab and the target screen pass to a workout. */
export interface WorkoutOptions {
  /** The sport's translated name, and its watch code as two decimal digits. */
  selectSport: { title: string; key: string };
  /** Index of the sport on the start tab. */
  topSelectIndex: number;
  /** Always 0. */
  sceneSelectType: number;
  /** Where the workout takes place. */
  isIndoor: 'indoor' | 'outdoor';
  loginInfo: LoginInfo;
  /** Whether the phone has a voice for the app's language. */
  findVoice: boolean;
}

export interface WorkoutTarget {
  topSelectType: SetTargetType;
  /** Values in their stored format: "10.0" in the user's unit of length, "5.0" hours, "1,000" kilocalories. */
  distanceValue: string;
  timValue: string;
  caloryValue: string;
}

export interface ExerciseDurationParams extends WorkoutOptions, WorkoutTarget {
  /** Whether voice announcements are on. */
  voiceBroadcast: boolean;
}

declare module '../../app/navigation/types' {
  interface Routes {
    exerciseDuration: ExerciseDurationParams;
  }
}

/** The state and the helpers that all parts of a workout use. */
export class WorkoutModel extends ScreenModel<WorkoutState> {
  readonly params: ExerciseDurationParams;
  readonly sport: ReturnType<typeof getPhoneSport>;
  /** All times of the workout are times of this clock. */
  readonly workoutClock = new WorkoutClock(this.clock);

  constructor(readonly navigation: ScreenNavigation<ExerciseDurationParams>) {
    super(initialWorkoutState);
    this.params = navigation.params;
    this.sport = getPhoneSport(this.params.topSelectIndex, this.params.isIndoor);
  }

  /** Duration of the workout so far in milliseconds, without pauses. */
  get activeMs(): number {
    return getActiveMs(this.state.status, this.workoutClock.now());
  }

  get activeSeconds(): number {
    return Math.floor(this.activeMs / 1000);
  }

  get isRunning(): boolean {
    return this.state.status.phase === 'running';
  }

  log(message: string): void {
    ConsoleLog._onConsoleLog('ExerciseDuration', message);
  }
}
