import type { ScreenNavigation } from '../../app/navigation/types';
import { callCloud, requireValue } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { ScreenModel } from '../../platform/ScreenModel';
import { systemServices } from '../../platform/systemServices';
import type { ExerciseHistoryItem, WorkoutDetailParams } from '../workoutRecords';
import { type MotionRecordDetail, updateRowFromDetail } from './workoutDetail';

declare module '../../app/navigation/types' {
  interface Routes {
    detailHistoryScreen: WorkoutDetailParams;
  }
}

export interface WorkoutDetailState {
  /** The workout with all values known so far. They are the same as in the list. */
  workout: ExerciseHistoryItem;
  /** Undefined until the cloud has responded. */
  detail?: MotionRecordDetail;
  /** Whether something could not be loaded. The user can try again. */
  hasFailed?: boolean;
}

/** Wait until the screen has slid in. */
const SLIDE_IN_DURATION_MS = 500;

/** Shows one workout with its statistics, heart rate and training effect. */
export class DetailHistoryScreen<
  State extends WorkoutDetailState = WorkoutDetailState,
> extends ScreenModel<State> {
  protected readonly listRow: ExerciseHistoryItem;

  constructor(navigation: ScreenNavigation<WorkoutDetailParams>) {
    const [listRow] = navigation.params.exerciseHistoryData;
    super({ workout: { ...listRow } } as State);
    this.listRow = listRow;
  }

  override onMount(): void {
    this.runAfter(SLIDE_IN_DURATION_MS, this.loadDetails);
    const subscription = systemServices.onBackOnline(() => this.state.hasFailed && this.loadDetails());
    this.addCleanup(() => subscription.remove());
  }

  loadDetails = (): void => {
    this.setCommonState({ hasFailed: false });
    void this._onGetMontionRecordDetail(this.listRow.identifier);
  };

  /** Requests the details of the workout. */
  async _onGetMontionRecordDetail(dataId: number | string): Promise<void> {
    try {
      const cloud = new VmWatchFetchAccess();
      const request = cloud._onQueryUserMotionRecordDetail<MotionRecordDetail | undefined>;
      this.showDetail(await callCloud(request, { dataId }, requireValue));
    } catch (failure) {
      log(`could not load the details of the workout: ${(failure as Error).message}`);
      this.setCommonState({ hasFailed: true });
    }
  }

  protected showDetail(detail: MotionRecordDetail): void {
    updateRowFromDetail(this.listRow, detail);
    this.setCommonState({ workout: { ...this.listRow }, detail });
  }

  private setCommonState(changes: Partial<WorkoutDetailState>): void {
    this.setState(changes as Partial<State>);
  }
}

function log(message: string): void {
  ConsoleLog._onConsoleLog('DetailHistoryScreen', message);
}
