import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { SportTrajectoryPresence, type TrackPoint } from '../../device/SportTrajectoryPresence';
import { Strings, translateIfKey } from '../../i18n/lookup';
import type { WorkoutDetailParams } from '../workoutRecords';
import { DetailHistoryScreen, type WorkoutDetailState } from './DetailHistoryScreen';
import type { MotionRecordDetail } from './workoutDetail';

declare module '../../app/navigation/types' {
  interface Routes {
    trajectoryHistoryScreen: WorkoutDetailParams;
  }
}

interface TrajectoryState extends WorkoutDetailState {
  /** The route. Undefined until it has been loaded. */
  motionPointList?: TrackPoint[];
  /** Height of the sheet above the map, as a share of the window's height. */
  heightParam?: 0.8 | 0.4;
}

/** Shows a workout that has a route, on a map. */
export class DetailTrajectoryHistoryScreen extends DetailHistoryScreen<TrajectoryState> {
  constructor(private readonly navigation: ScreenNavigation<WorkoutDetailParams>) {
    super(navigation);
  }

  toggleSheetHeight = (): void => this.setState({ heightParam: this.state.heightParam === 0.4 ? 0.8 : 0.4 });

  protected override showDetail(detail: MotionRecordDetail): void {
    super.showDetail(detail);
    void this._onGetTrajectoryDataList(detail.dataFrom ?? '');
  }

  /** Downloads the route. */
  private async _onGetTrajectoryDataList(dataFrom: number | string): Promise<void> {
    const path = this.listRow.movementTrack ?? '';
    const urlPrefix = this.navigation.params.loginInfo?.userVO.fileUrl;
    const isFinished = await new SportTrajectoryPresence()._getTrajectoryDataList(
      { strings: translateIfKey },
      { path, urlPrefix, dataFrom },
      (motionPointList) => {
        if (this.isUnmounted) return;
        if (motionPointList.length > 0) this.setState({ motionPointList });
        else toastShort(Strings('no_track_data'));
      },
    );
    // Lower the sheet, so that the user can read the error message.
    if (!isFinished) this.setState({ hasFailed: true, heightParam: 0.4 });
  }
}
