import type { ScreenNavigation } from '../../app/navigation/types';
import { showError } from '../../app/widgets/showError';
import { toastShort } from '../../app/widgets/toast';
import { callCloud } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { SportTypeKey } from '../../device/sportTypes';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { Strings } from '../../i18n/lookup';
import type { Clock } from '../../platform/clock';
import { ScreenModel } from '../../platform/ScreenModel';
import { systemServices } from '../../platform/systemServices';
import { type CardParams, runWhenParamsReady } from '../../stats/cardParams';
import {
  appendPage,
  countWorkouts,
  type ExerciseHistoryItem,
  type ExerciseHistorySection,
  getValidMonths,
  insertMissedWorkouts,
  type MotionRecordingMonth,
} from '../workoutRecords';

export interface HistoryParams extends CardParams<HistoryParams> {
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
export interface SportTab {
  /** Of the last one, more may be on the next page. */
  sections: ExerciseHistorySection[];
  /** The keys of the months whose workouts show. */
  expandedMonthKeys: readonly string[];
  /** The next page to ask for. */
  pageNumber: number;
  isLastPage: boolean;
  /** So many workouts have come while the pages were read, and stand on an earlier one, which is read again. */
  missedWorkouts: { count: number; pageNumber: number };
  isLoading: boolean;
  /** The newest request has failed. */
  hasFailed: boolean;
  /** The page stays shut until the first months are there. */
  isFirstLoad: boolean;
}

interface HistoryState {
  /** The sports to choose from. */
  sportKeys: string[];
  sportKey: string;
  tabs: Readonly<Record<string, SportTab>>;
  showMoreListData: boolean;
}

const noMissedWorkouts = { count: 0, pageNumber: 1 };
const emptyTab: SportTab = {
  sections: [],
  expandedMonthKeys: [],
  pageNumber: 1,
  isLastPage: false,
  missedWorkouts: noMissedWorkouts,
  isLoading: false,
  hasFailed: false,
  isFirstLoad: false,
};
const PAGE_SIZE = 100;
const MIN_LOADING_MS = 800;

/** All workouts by month, of one sport or of all. */
export class HomeExerciseHistoryScreen extends ScreenModel<HistoryState> {
  private readonly cloud = new VmWatchFetchAccess();
  /** So many folded months the screen has room for. */
  private maxVisibleMonths = 0;
  /** So many months the user has scrolled through. */
  private viewedMonths = 0;

  constructor(
    private readonly navigation: ScreenNavigation<HistoryParams>,
    clock?: Clock,
  ) {
    const { all } = SportTypeKey;
    super({ sportKeys: [all], sportKey: all, tabs: {}, showMoreListData: false }, clock);
  }

  private get deviceId(): string {
    return this.navigation.getParam('connectedMac') ?? '';
  }

  override onMount(): void {
    this.navigation.setParams({ editSport: () => this.setState({ showMoreListData: true }) });
    new WatchSportTypeUtil()._onGetSportsListSequenceData({}, ({ defaultSportList }) => {
      this.setState({ sportKeys: [SportTypeKey.all, ...defaultSportList] });
      runWhenParamsReady(this, this.navigation, this.load);
    });
    const subscription = systemServices.onBackOnline(() => this.tab.hasFailed && this.load());
    this.addCleanup(() => subscription.remove());
  }

  get tab(): SportTab {
    return this.state.tabs[this.state.sportKey] ?? emptyTab;
  }

  /** Also before the first page can be asked for, since the sports or the watch are still unknown. */
  get isWaiting(): boolean {
    const { isLoading, isLastPage, hasFailed, sections } = this.tab;
    return isLoading || (sections.length === 0 && !isLastPage && !hasFailed);
  }

  /** The last month is held back until all of it is there, unless that can't be had. */
  get months(): ExerciseHistorySection[] {
    const { sections, isLastPage, hasFailed } = this.tab;
    return isLastPage || hasFailed ? sections : sections.slice(0, -1);
  }

  closeSportMenu = (): void => this.setState({ showMoreListData: false });

  selectSport = (index: number): void => {
    const sportKey = this.state.sportKeys[index] ?? SportTypeKey.all;
    this.setState({ sportKey, showMoreListData: false });
    this.navigation.setParams({ sportKey });
    this.viewedMonths = 0;
    if (this.tab.sections.length === 0) this.load();
    else this.loadMoreIfNeeded();
  };

  // Pages

  /** Tells for how many folded months the screen has room. */
  setMaxVisibleMonths = (months: number): void => {
    this.maxVisibleMonths = months;
    this.loadMoreIfNeeded();
  };

  /** The user has scrolled to the end. */
  loadMore = (): void => {
    this.viewedMonths = this.months.length;
    this.loadMoreIfNeeded();
  };

  /** Goes on until there are more months than the user has seen, and enough of them to fill the screen. */
  private loadMoreIfNeeded(): void {
    const { sections, isLastPage, missedWorkouts, hasFailed } = this.tab;
    if (hasFailed || sections.length === 0) return;
    const hasEnoughMonths =
      isLastPage || this.months.length > Math.max(this.viewedMonths, this.maxVisibleMonths);
    if (!hasEnoughMonths || missedWorkouts.count > 0) this.load();
  }

  load = (): void => {
    const { isLoading, sections } = this.tab;
    if (isLoading || this.navigation.params.paramsPromise) return;
    const { sportKey } = this.state;
    this.updateTab(sportKey, { isLoading: true, isFirstLoad: sections.length === 0 });
    void this.loadPage(sportKey, this.tab);
  };

  private async loadPage(
    sportType: string,
    { missedWorkouts, isLastPage, pageNumber }: SportTab,
  ): Promise<void> {
    const isRereading = missedWorkouts.count > 0;
    const nextPage = isLastPage ? 1 : pageNumber;
    const pageNum = isRereading ? missedWorkouts.pageNumber : nextPage;
    try {
      const query = { sportType, pageNum, pageSize: PAGE_SIZE, deviceId: this.deviceId };
      const { _onQueryUserMotionRecordingDataList } = this.cloud;
      const page = await callCloud(_onQueryUserMotionRecordingDataList<MotionRecordingMonth>, query);
      if (isRereading) this.addMissedWorkouts(sportType, getValidMonths(page));
      else this.addPage(sportType, pageNum, page);
      this.updateTab(sportType, { isLoading: false, hasFailed: false });
    } catch (failure) {
      this.updateTab(sportType, { isLoading: false, hasFailed: true });
      if (!this.isUnmounted) showError(failure);
    }
    this.runAfter(MIN_LOADING_MS, () => this.updateTab(sportType, { isFirstLoad: false }));
    this.loadMoreIfNeeded();
  }

  private addPage(
    sportType: string,
    pageNum: number,
    page: { list?: MotionRecordingMonth[]; pages?: number } | undefined,
  ): void {
    const newMonths = getValidMonths(page);
    const { sections } = this.getTab(sportType);
    const merged = appendPage(sections, newMonths, sportType);
    const duplicateCount = countWorkouts(sections) + countWorkouts(newMonths) - countWorkouts(merged);
    this.updateTab(sportType, {
      sections: merged,
      pageNumber: pageNum + 1,
      isLastPage: !page?.list || (page.pages ?? 0) <= pageNum,
      missedWorkouts: { count: duplicateCount, pageNumber: 1 },
    });
    if (merged.length === 0 && !this.isUnmounted) toastShort(Strings('select_sport_no_data'));
  }

  private addMissedWorkouts(sportType: string, newMonths: MotionRecordingMonth[]): void {
    const { sections, missedWorkouts, pageNumber } = this.getTab(sportType);
    const merged = insertMissedWorkouts(sections, newMonths, sportType);
    const count = missedWorkouts.count - (countWorkouts(merged) - countWorkouts(sections));
    const nextPage = missedWorkouts.pageNumber + 1;
    this.updateTab(sportType, {
      sections: merged,
      missedWorkouts: nextPage < pageNumber ? { count, pageNumber: nextPage } : noMissedWorkouts,
    });
  }

  private getTab(sportKey: string): SportTab {
    return this.state.tabs[sportKey] ?? emptyTab;
  }

  private updateTab(sportKey: string, changes: Partial<SportTab>): void {
    this.setState({ tabs: { ...this.state.tabs, [sportKey]: { ...this.getTab(sportKey), ...changes } } });
  }

  // What can be tapped

  toggleMonth = ({ key }: ExerciseHistorySection): void => {
    const { expandedMonthKeys } = this.tab;
    const otherKeys = expandedMonthKeys.filter((expandedKey) => expandedKey !== key);
    this.updateTab(this.state.sportKey, {
      expandedMonthKeys:
        otherKeys.length < expandedMonthKeys.length ? otherKeys : [...expandedMonthKeys, key],
    });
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
    const { sportKey } = this.state;
    this.navigation.navigate('statisExerciseScreen', {
      loginInfo,
      sportKey,
      connectedMac: this.deviceId,
      latestDate,
    });
  };
}
