/*
 * Loads the details of one workout and keeps them as state for the detail pages. The row handed
 * over by the list is shown at once; after a short delay, load requests the rest, and take merges
 * the answer into the row and the state. A failure sets hasFailed, which allows another try by
 * hand or when the network returns.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import { callCloud, requireValue } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConsoleLog } from '../../platform/ConsoleLog';
import type { Clock } from '../../platform/clock';
import { ScreenModel } from '../../platform/ScreenModel';
import { systemServices } from '../../platform/systemServices';
import type { ExerciseHistoryItem, WorkoutDetailParams } from '../workoutRecords';
import { type MotionRecordDetail, refineRow } from './workoutDetail';

declare module '../../app/navigation/types' {
  interface Routes {
    detailHistoryScreen: WorkoutDetailParams;
  }
}

export interface WorkoutDetailState {
  /** What is known so far; the same values stand in the list's row. */
  workout: ExerciseHistoryItem;
  /** None until the cloud has answered. */
  detail?: MotionRecordDetail;
  /** Something has not come, and may come with another try. */
  hasFailed?: boolean;
}

/** The page slides in first. */
const OPENING_DELAY = 500;

/** One workout: its figures, the heart and the effect. */
export class DetailHistoryScreen<
  State extends WorkoutDetailState = WorkoutDetailState,
> extends ScreenModel<State> {
  protected readonly row: ExerciseHistoryItem;

  constructor(navigation: ScreenNavigation<WorkoutDetailParams>, clock?: Clock) {
    // The list must hold at least one workout, since load reads the identifier of this row.
    const [row] = navigation.params.exerciseHistoryData;
    super({ workout: { ...row } } as State, clock);
    this.row = row;
  }

  override onMount(): void {
    this.runAfter(OPENING_DELAY, this.load);
    // Reloads only after a failure. As load clears hasFailed first, a second signal during the
    // request doesn't start another one.
    const networks = systemServices.onBackOnline(() => this.state.hasFailed && this.load());
    this.addCleanup(() => networks.remove());
  }

  load = (): void => {
    this.change({ hasFailed: false });
    void this._onGetMontionRecordDetail(this.row.identifier);
  };

  async _onGetMontionRecordDetail(dataId: number | string): Promise<void> {
    try {
      const cloud = new VmWatchFetchAccess();
      const request = cloud._onQueryUserMotionRecordDetail<MotionRecordDetail | undefined>;
      // An error thrown while take merges the answer ends in the catch block too, so it also
      // counts as a failure.
      this.take(await callCloud(request, { dataId }, requireValue));
    } catch (failure) {
      log(`the workout's detail has not come: ${(failure as Error).message}`);
      this.change({ hasFailed: true });
    }
  }

  protected take(detail: MotionRecordDetail): void {
    refineRow(this.row, detail);
    // The copy gives the state a new object, separate from the row that later calls refine again.
    this.change({ workout: { ...this.row }, detail });
  }

  /**
   * TypeScript can't prove that these fields fit every subclass's State, so the cast is kept in
   * this one place.
   */
  private change(state: Partial<WorkoutDetailState>): void {
    this.setState(state as Partial<State>);
  }
}

function log(message: string): void {
  ConsoleLog._onConsoleLog('DetailHistoryScreen', message);
}
