import type { ScreenNavigation } from '../../app/navigation/types';
import { ScreenModel } from '../../platform/ScreenModel';
import type { WorkoutOptions, WorkoutTarget } from '../run/WorkoutModel';
import type { SetTargetType } from '../SetTargetType';
import { requestWorkoutAccess, type WorkoutBlocker } from '../start/workoutBlockers';
import { loadVoiceSetting } from '../voice/voiceSetting';
import { DEFAULT_TARGET, loadTarget, saveTarget, withTargetValue } from './targetStorage';

declare module '../../app/navigation/types' {
  interface Routes {
    exerciseTargetSet: WorkoutOptions;
  }
}

/** Delay so that the user can see the selected target before the workout starts. */
const START_DELAY_MS = 1000;

interface TargetState {
  /** The selected target. It also keeps the values of the other types. Undefined until the stored target has loaded. */
  target: WorkoutTarget | undefined;
  blocker: WorkoutBlocker | undefined;
}

/** The screen that sets the target for this and the next workouts, and then starts a workout. */
export class ExerciseTargetSet extends ScreenModel<TargetState> {
  private isStarting = false;

  constructor(private readonly navigation: ScreenNavigation<WorkoutOptions>) {
    super({ target: undefined, blocker: undefined });
  }

  override onMount(): void {
    void loadTarget(this.userId).then((target) => this.setState({ target }));
  }

  readonly selectTargetType = (topSelectType: SetTargetType): void =>
    this.setState({ target: { ...(this.state.target ?? DEFAULT_TARGET), topSelectType } });

  readonly selectTargetValue = (value: string): void => {
    const { target } = this.state;
    if (target) this.setState({ target: withTargetValue(target, value) });
  };

  readonly closeDialog = (): void => this.setState({ blocker: undefined });

  readonly startWorkout = async (): Promise<void> => {
    const { target } = this.state;
    if (!target || this.isStarting) return;
    this.isStarting = true;
    this.storeTarget(target);
    const blocker = await requestWorkoutAccess();
    this.setState({ blocker });
    if (blocker) this.isStarting = false;
    else this.runAfter(START_DELAY_MS, () => void this.openWorkout());
  };

  private get userId(): number {
    return this.navigation.params.loginInfo.userVO.userId;
  }

  /** If the target can't be saved, for example because the storage is full, the workout still starts. */
  private storeTarget(target: WorkoutTarget): void {
    saveTarget(this.userId, target).catch(() => {});
  }

  private async openWorkout(): Promise<void> {
    const { selectSport, topSelectIndex, sceneSelectType, loginInfo, isIndoor, findVoice } =
      this.navigation.params;
    const voiceBroadcast = await loadVoiceSetting(this.userId);
    // The wheel may have turned further since the user tapped the button.
    const { target } = this.state;
    if (this.isUnmounted || !target) return;
    this.storeTarget(target);
    const options = { selectSport, topSelectIndex, sceneSelectType, loginInfo, isIndoor, findVoice };
    this.navigation.replace('exerciseDuration', { ...options, ...target, voiceBroadcast });
  }
}
