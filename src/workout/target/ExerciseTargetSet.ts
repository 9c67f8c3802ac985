import type { ScreenNavigation } from '../../app/navigation/types';
import type { Clock } from '../../platform/clock';
import { ScreenModel } from '../../platform/ScreenModel';
import type { WorkoutChoice, WorkoutTarget } from '../run/ExerciseCore';
import type { SetTargetType } from '../SetTargetType';
import { findWorkoutObstacle, type Obstacle } from '../start/obstacles';
import { readVoiceSwitch } from '../voice/voiceSwitch';
import { readTarget, saveTarget, USUAL_TARGET, withTargetValue } from './storedTarget';

declare module '../../app/navigation/types' {
  interface Routes {
    exerciseTargetSet: WorkoutChoice;
  }
}

/** Lets the user see his choice before the workout covers it. */
const START_MS = 1000;

interface TargetState {
  /** The target that is being set; every kind keeps its value meanwhile. None until the stored one is read. */
  target: WorkoutTarget | undefined;
  obstacle: Obstacle | undefined;
}

/** Gives the next workouts a target, and starts one right away. */
export class ExerciseTargetSet extends ScreenModel<TargetState> {
  private isStarting = false;

  constructor(
    private readonly navigation: ScreenNavigation<WorkoutChoice>,
    clock?: Clock,
  ) {
    super({ target: undefined, obstacle: undefined }, clock);
  }

  override onMount(): void {
    void readTarget(this.userId).then((target) => this.setState({ target }));
  }

  readonly chooseKind = (topSelectType: SetTargetType): void =>
    this.setState({ target: { ...(this.state.target ?? USUAL_TARGET), topSelectType } });

  readonly chooseValue = (value: string): void => {
    const { target } = this.state;
    if (target) this.setState({ target: withTargetValue(target, value) });
  };

  readonly closeDialog = (): void => this.setState({ obstacle: undefined });

  readonly start = async (): Promise<void> => {
    const { target } = this.state;
    if (!target || this.isStarting) return;
    this.isStarting = true;
    this.keep(target);
    const obstacle = await findWorkoutObstacle();
    this.setState({ obstacle });
    if (obstacle) this.isStarting = false;
    else this.runAfter(START_MS, () => void this.openWorkout());
  };

  private get userId(): number {
    return this.navigation.params.loginInfo.userVO.userId;
  }

  /** A phone without room still lets its user run. */
  private keep(target: WorkoutTarget): void {
    saveTarget(this.userId, target).catch(() => {});
  }

  private async openWorkout(): Promise<void> {
    const { selectSport, topSelectIndex, sceneSelectType, loginInfo, isIndoor, findVoice } =
      this.navigation.params;
    const voiceBroadcast = await readVoiceSwitch(this.userId);
    // The wheel may have turned on since the tap.
    const { target } = this.state;
    if (this.isUnmounted || !target) return;
    this.keep(target);
    const choice = { selectSport, topSelectIndex, sceneSelectType, loginInfo, isIndoor, findVoice };
    this.navigation.replace('exerciseDuration', { ...choice, ...target, voiceBroadcast });
  }
}
