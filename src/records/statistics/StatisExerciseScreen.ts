/*
 * Holds the state of the workout statistics: the sports to choose from, the chosen one and whether
 * the menu is open, on top of the periods and loading of the shared statistics model. After a
 * short delay the list of sports is fetched, then the sport from the params is chosen, and that
 * starts the first load. Each later choice goes the same way, through the state into the query.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import type { WorkoutStatisticQuery } from '../../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { SportTypeKey } from '../../device/sportTypes';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import type { Clock } from '../../platform/clock';
import { DateType } from '../../stats/period/DateType';
import {
  dayToYear,
  type PeriodTab,
  StatisticsModel,
  type StatisticsParams,
  type StatisticsPeriod,
  type StatisticsState,
} from '../../stats/StatisticsModel';
import { type ExerciseFigures, exerciseFigures, type MotionStatisticData } from './exerciseFigures';

export interface ExerciseStatisticsParams extends StatisticsParams {
  /** The sport to begin with. */
  sportKey: string;
}

declare module '../../app/navigation/types' {
  interface Routes {
    statisExerciseScreen: ExerciseStatisticsParams;
  }
}

interface ExerciseStatisticsState extends StatisticsState<ExerciseFigures> {
  titleListData: string[];
  selectSportType: string;
  showExerciseSel: boolean;
}

type Condition = WorkoutStatisticQuery['condition'];

/**
 * Leaves out the first of the shared periods; a tab for the total over all time is added at the
 * end instead.
 */
const [, ...weekToYear] = dayToYear;
const tabs: readonly PeriodTab<Condition>[] = [
  ...weekToYear,
  { title: 'total', type: DateType.dateType_all, condition: 'all' },
];

const SPORTS_DELAY = 500;

/** What the workouts of one sport, or of all, add up to. */
export class StatisExerciseScreen extends StatisticsModel<
  ExerciseFigures,
  Condition,
  ExerciseStatisticsState
> {
  protected override readonly noDataText = 'no_data_available';
  private readonly deviceId: string;

  constructor(
    private readonly page: ScreenNavigation<ExerciseStatisticsParams>,
    clock?: Clock,
  ) {
    const { all } = SportTypeKey;
    super(page, tabs, { titleListData: [all], selectSportType: all, showExerciseSel: false }, clock);
    this.deviceId = page.getParam('connectedMac') ?? '';
  }

  /**
   * Loads no figures yet: the first load follows once the sports have arrived.
   */
  override onMount(): void {
    this.runAfter(SPORTS_DELAY, () => this._onCreateAllSportTypeTitle());
    this.reloadOnNetworkReturn();
  }

  private _onCreateAllSportTypeTitle(): void {
    new WatchSportTypeUtil()._onGetSportsListSequenceData({}, ({ defaultSportList }) => {
      this.setState({ titleListData: [SportTypeKey.all, ...defaultSportList] });
      // The sport from the params need not be in the list; it is chosen all the same.
      this.choose(this.page.getParam('sportKey', SportTypeKey.all));
    });
  }

  _showTitleSelect = (): void => this.setState({ showExerciseSel: true });
  closeSports = (): void => this.setState({ showExerciseSel: false });

  _clickTitleIndex = (index: number): void => {
    // Only a tap closes the menu. An index outside the list falls back to all sports.
    this.closeSports();
    this.choose(this.state.titleListData[index] ?? SportTypeKey.all);
  };

  /** Leaves the menu as it is: the user may have opened it before its sports were there. */
  private choose(selectSportType: string): void {
    // Has to come before the load, because the query takes the sport from the state.
    this.setState({ selectSportType });
    this.load();
  }

  protected query({ condition, date }: StatisticsPeriod<Condition>): Promise<ExerciseFigures | undefined> {
    // Read once, before the request, so that the answer is worked out for the sport it was asked
    // for, even if the user has chosen another one meanwhile.
    const { selectSportType: sportType } = this.state;
    const cloud = new VmWatchFetchAccess();
    return callCloud(cloud._onQueryUserMotionStaticDatas<MotionStatisticData | undefined>, {
      sportType,
      condition,
      date,
      deviceId: this.deviceId,
    }).then((data) => exerciseFigures(data, sportType));
  }
}
