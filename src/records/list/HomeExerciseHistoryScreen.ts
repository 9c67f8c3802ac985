import type { ScreenNavigation } from '../../app/navigation/types';
import { tellFailure } from '../../app/widgets/tellFailure';
import { toastShort } from '../../app/widgets/toast';
import { ask } from '../../cloud/ask';
import type { LoginInfo } from '../../cloud/loginInfo';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { SportTypeKey } from '../../device/sportTypes';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { Strings } from '../../i18n/lookup';
import type { Clock } from '../../platform/clock';
import { ScreenModel } from '../../platform/ScreenModel';
import { type FromCard, onceKnown } from '../../stats/fromCard';
import {
  type ExerciseHistoryItem,
  type ExerciseHistorySection,
  type MotionRecordingMonth,
  withPage,
} from '../workoutRecords';

export interface HistoryParams extends FromCard<HistoryParams> {
  loginInfo?: LoginInfo;
  /** The watch whose workouts are listed, with those of the phone. */
  connectedMac?: string;
  /** When the newest workout began, in milliseconds. */
  latestDate?: number;
  /** Tokens from the login, which may have grown old: nobody reads them. */
  userCode?: string;
  vmCode?: string;

  /** For the header. */
  sportKey?: string;
  editSport?: () => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    historyDataScreen: HistoryParams;
  }
}

/** What is known of the workouts of one sport. */
interface SportTab {
  sections: ExerciseHistorySection[];
  /** The rows on show, by the month's key. They are copies, which the detail screens write into. */
  unfolded: Readonly<Record<string, ExerciseHistoryItem[]>>;
  /** The next page to ask for. */
  pageNumber: number;
  isLastPage: boolean;
  /** The cloud has said that there are none. */
  isEmpty: boolean;
}

interface HistoryState {
  /** The sports to choose from. */
  sportKeys: string[];
  sportKey: string;
  tabs: Readonly<Record<string, SportTab>>;
  showDownLoading: boolean;
  showMoreListData: boolean;
}

const newTab: SportTab = { sections: [], unfolded: {}, pageNumber: 1, isLastPage: false, isEmpty: false };
const PAGE_SIZE = 100;
const LOADING_END_DELAY = 800;

/** All workouts by month, of one sport or of all. */
export class HomeExerciseHistoryScreen extends ScreenModel<HistoryState> {
  private readonly cloud = new VmWatchFetchAccess();

  constructor(
    private readonly navigation: ScreenNavigation<HistoryParams>,
    clock?: Clock,
  ) {
    const { all } = SportTypeKey;
    super(
      { sportKeys: [all], sportKey: all, tabs: {}, showDownLoading: false, showMoreListData: false },
      clock,
    );
  }

  private get deviceId(): string {
    return this.navigation.getParam('connectedMac') ?? '';
  }

  override open(): void {
    this.navigation.setParams({ editSport: () => this.setState({ showMoreListData: true }) });
    new WatchSportTypeUtil()._onGetSportsListSequenceData({}, ({ defaultSportList }) => {
      this.setState({ sportKeys: [SportTypeKey.all, ...defaultSportList] });
      onceKnown(this, this.navigation, () => void this.load());
    });
  }

  get tab(): SportTab {
    return this.state.tabs[this.state.sportKey] ?? newTab;
  }

  closeSports = (): void => this.setState({ showMoreListData: false });

  chooseSport = (index: number): void => {
    const sportKey = this.state.sportKeys[index] ?? SportTypeKey.all;
    this.setState({ sportKey, showMoreListData: false });
    this.navigation.setParams({ sportKey });
    if (this.tab.sections.length === 0) void this.load();
  };

  // Pages

  /** The user has scrolled to the end. */
  loadMore = (): void => {
    if (!this.tab.isLastPage) void this.load();
  };

  private async load(): Promise<void> {
    if (this.state.showDownLoading || this.navigation.params.whenKnown) return;
    const { sportKey: sportType } = this.state;
    const { sections } = this.tab;
    const pageNum = sections.length === 0 ? 1 : this.tab.pageNumber;
    this.setState({ showDownLoading: true });
    try {
      const query = { sportType, pageNum, pageSize: PAGE_SIZE, deviceId: this.deviceId };
      const { _onQueryUserMotionRecordingDataList } = this.cloud;
      const page = await ask(_onQueryUserMotionRecordingDataList<MotionRecordingMonth>, query);
      this.take(sportType, pageNum, page?.list, page?.pages);
    } catch (failure) {
      if (!this.isClosed) tellFailure(failure);
    }
    this.after(LOADING_END_DELAY, () => this.endLoading(sportType));
  }

  private take(sportType: string, pageNum: number, list?: MotionRecordingMonth[], pages = 0): void {
    if (!list) {
      this.change(sportType, { isLastPage: true });
      if (pageNum === 1 && !this.isClosed) toastShort(Strings('select_no_data'));
      return;
    }
    const isEmpty = list.some(({ data }) => data.length === 0);
    const { sections } = this.state.tabs[sportType] ?? newTab;
    this.change(sportType, {
      sections: withPage(sections, list, sportType),
      unfolded: {},
      pageNumber: pageNum + 1,
      isLastPage: pages <= pageNum,
      isEmpty,
    });
    if (isEmpty && !this.isClosed) toastShort(Strings('select_sport_no_data'));
  }

  /** Who has gone on to another sport meanwhile has its first workouts still to come. */
  private endLoading(sportType: string): void {
    this.setState({ showDownLoading: false });
    const { sections, isEmpty } = this.tab;
    if (this.state.sportKey !== sportType && sections.length === 0 && !isEmpty) void this.load();
  }

  private change(sportKey: string, changes: Partial<SportTab>): void {
    const { tabs } = this.state;
    this.setState({ tabs: { ...tabs, [sportKey]: { ...(tabs[sportKey] ?? newTab), ...changes } } });
  }

  // What can be tapped

  fold = ({ key, data }: ExerciseHistorySection): void => {
    const { [key]: shown, ...others } = this.tab.unfolded;
    const unfolded = shown ? others : { ...others, [key]: data.map((row) => ({ ...row })) };
    this.change(this.state.sportKey, { unfolded });
  };

  openWorkout = (row: ExerciseHistoryItem): void => {
    const { sportType, movementTrack } = row;
    const { loginInfo } = this.navigation.params;
    this.navigation.navigate(movementTrack ? 'trajectoryHistoryScreen' : 'detailHistoryScreen', {
      exerciseHistoryData: [row],
      loginInfo,
      sportType,
      connectedMac: this.deviceId,
    });
  };

  _toStatisScreen = (): void => {
    const { loginInfo, latestDate } = this.navigation.params;
    const { sportKeys, sportKey } = this.state;
    const sportIndex = sportKeys.indexOf(sportKey);
    this.navigation.navigate('statisExerciseScreen', {
      loginInfo,
      sportIndex,
      connectedMac: this.deviceId,
      latestDate,
    });
  };
}
