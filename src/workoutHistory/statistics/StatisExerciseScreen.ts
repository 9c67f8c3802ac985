import type { ScreenNavigation } from '../../app/navigation/types';
import type { WorkoutStatisticQuery } from '../../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { SportTypeKey } from '../../device/sportTypes';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { DateType } from '../../stats/period/DateType';
import {
  dayToYearTabs,
  type PeriodTab,
  StatisticsModel,
  type StatisticsParams,
  type StatisticsPeriod,
  type StatisticsState,
} from '../../stats/StatisticsModel';
import {
  createExerciseStatistics,
  type ExerciseStatistics,
  type MotionStatisticData,
} from './exerciseStatistics';

export interface ExerciseStatisticsParams extends StatisticsParams {
  /** Sport that is selected initially. */
  sportKey: string;
}

declare module '../../app/navigation/types' {
  interface Routes {
    statisExerciseScreen: ExerciseStatisticsParams;
  }
}

interface ExerciseStatisticsState extends StatisticsState<ExerciseStatistics> {
  /** Sports in the menu. */
  titleListData: string[];
  selectSportType: string;
  /** Whether the menu of sports is open. */
  showExerciseSel: boolean;
}

type Condition = WorkoutStatisticQuery['condition'];

const [, ...weekToYearTabs] = dayToYearTabs;
const tabs: readonly PeriodTab<Condition>[] = [
  ...weekToYearTabs,
  { titleKey: 'total', type: DateType.dateType_all, condition: 'all' },
];

const LOAD_SPORTS_DELAY_MS = 500;

/** Shows the statistics of all workouts, or of those of one sport. */
export class StatisExerciseScreen extends StatisticsModel<
  ExerciseStatistics,
  Condition,
  ExerciseStatisticsState
> {
  protected override readonly noDataKey = 'no_data_available';

  constructor(protected override readonly navigation: ScreenNavigation<ExerciseStatisticsParams>) {
    const { all } = SportTypeKey;
    super(navigation, tabs, { titleListData: [all], selectSportType: all, showExerciseSel: false });
  }

  override onMount(): void {
    this.runAfter(LOAD_SPORTS_DELAY_MS, () => this._onCreateAllSportTypeTitle());
  }

  /** Loads the sports for the menu, and selects the one that the screen was opened for. */
  private _onCreateAllSportTypeTitle(): void {
    new WatchSportTypeUtil()._onGetSportsListSequenceData({}, ({ defaultSportList }) => {
      this.setState({ titleListData: [SportTypeKey.all, ...defaultSportList] });
      this.selectSport(this.navigation.getParam('sportKey', SportTypeKey.all));
    });
  }

  /** Opens the menu of sports. */
  _showTitleSelect = (): void => this.setState({ showExerciseSel: true });
  closeSportMenu = (): void => this.setState({ showExerciseSel: false });

  /** Selects a sport from the menu. */
  _clickTitleIndex = (index: number): void => {
    this.closeSportMenu();
    this.selectSport(this.state.titleListData[index] ?? SportTypeKey.all);
  };

  /** Selects a sport. Doesn't close the menu, because the user may have opened it before its sports were loaded. */
  private selectSport(selectSportType: string): void {
    this.setState({ selectSportType });
    this.loadPeriod();
  }

  protected requestSummary({
    condition,
    date,
  }: StatisticsPeriod<Condition>): Promise<ExerciseStatistics | undefined> {
    const { selectSportType: sportType } = this.state;
    const cloud = new VmWatchFetchAccess();
    return callCloud(cloud._onQueryUserMotionStaticDatas<MotionStatisticData | undefined>, {
      sportType,
      condition,
      date,
      deviceId: this.navigation.getParam('connectedMac'),
    }).then((data) => createExerciseStatistics(data, sportType));
  }
}
