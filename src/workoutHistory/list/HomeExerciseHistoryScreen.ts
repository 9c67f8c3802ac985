import type { ScreenNavigation } from '../../app/navigation/types';
import { showError } from '../../app/widgets/showError';
import { toastShort } from '../../app/widgets/toast';
import { callCloud } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { SportTypeKey } from '../../device/sportTypes';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { Strings } from '../../i18n/lookup';
import { ScreenModel } from '../../platform/ScreenModel';
import { systemServices } from '../../platform/systemServices';
import { type CardParams, runWhenParamsReady } from '../../stats/cardParams';
import {
  appendPage,
  type ExerciseHistoryItem,
  type ExerciseHistorySection,
  getValidMonths,
  type MotionRecordingMonth,
} from '../workoutRecords';

export interface HistoryParams extends CardParams<HistoryParams> {
  loginInfo?: LoginInfo;
  /** Watch whose workouts are listed, together with those of the phone. */
  connectedMac?: string;
  /** Start time of the newest workout, as a timestamp. */
  latestDate?: number;
  /** Tokens from the login. They may have expired, and aren't used. */
  userCode?: string;
  vmCode?: string;

  /** Read by the header. */
  sportKey?: string;
  /** Opens the menu of sports. */
  editSport?: () => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    historyDataScreen: HistoryParams;
  }
}

/** The loaded workouts of one sport. */
export interface WorkoutList {
  /** The loaded months. The next page may contain more workouts of the last month. */
  sections: ExerciseHistorySection[];
  /** Keys of the months whose workouts are visible. */
  expandedMonthKeys: readonly string[];
  /** Next page to request. */
  pageNumber: number;
  isLastPage: boolean;
  isLoading: boolean;
  /** Whether the latest request has failed. */
  hasFailed: boolean;
  /** Whether a loading overlay is shown, because the first months haven't been loaded yet. */
  isFirstLoad: boolean;
}

interface HistoryState {
  /** Sports that the user can select. */
  sportKeys: string[];
  sportKey: string;
  listsBySport: Readonly<Record<string, WorkoutList>>;
  /** Whether the menu of sports is open. */
  showMoreListData: boolean;
}

const emptyWorkoutList: WorkoutList = {
  sections: [],
  expandedMonthKeys: [],
  pageNumber: 1,
  isLastPage: false,
  isLoading: false,
  hasFailed: false,
  isFirstLoad: false,
};
const PAGE_SIZE = 100;
const HIDE_LOADING_DELAY_MS = 800;

/** Lists the workouts by month, of one sport or of all. */
export class HomeExerciseHistoryScreen extends ScreenModel<HistoryState> {
  private readonly cloud = new VmWatchFetchAccess();
  /** Number of collapsed months that fit on the screen. */
  private monthsPerScreen = 0;
  /** Number of months that the user has scrolled through. */
  private viewedMonthCount = 0;

  constructor(private readonly navigation: ScreenNavigation<HistoryParams>) {
    const { all } = SportTypeKey;
    super({ sportKeys: [all], sportKey: all, listsBySport: {}, showMoreListData: false });
  }

  private get deviceId(): string {
    return this.navigation.getParam('connectedMac') ?? '';
  }

  override onMount(): void {
    this.navigation.setParams({ editSport: () => this.setState({ showMoreListData: true }) });
    new WatchSportTypeUtil()._onGetSportsListSequenceData({}, ({ defaultSportList }) => {
      this.setState({ sportKeys: [SportTypeKey.all, ...defaultSportList] });
      runWhenParamsReady(this, this.navigation, this.loadNextPage);
    });
    const subscription = systemServices.onBackOnline(
      () => this.selectedList.hasFailed && this.loadNextPage(),
    );
    this.addCleanup(() => subscription.remove());
  }

  get selectedList(): WorkoutList {
    return this.getWorkoutList(this.state.sportKey);
  }

  /**
   * Whether workouts are being loaded. Also true before the first request, while the sports or the watch are still
   * unknown.
   */
  get isLoadingVisible(): boolean {
    const { isLoading, isLastPage, hasFailed, sections } = this.selectedList;
    return isLoading || (sections.length === 0 && !isLastPage && !hasFailed);
  }

  /** The months to show. The last one is hidden until all of its workouts have been loaded, or can't be loaded. */
  get visibleMonths(): ExerciseHistorySection[] {
    const { sections, isLastPage, hasFailed } = this.selectedList;
    return isLastPage || hasFailed ? sections : sections.slice(0, -1);
  }

  closeSportMenu = (): void => this.setState({ showMoreListData: false });

  selectSport = (index: number): void => {
    const sportKey = this.state.sportKeys[index] ?? SportTypeKey.all;
    this.setState({ sportKey, showMoreListData: false });
    this.navigation.setParams({ sportKey });
    this.viewedMonthCount = 0;
    if (this.selectedList.sections.length === 0) this.loadNextPage();
    else this.loadMoreIfNeeded();
  };

  // Pages

  /** Call this with the number of collapsed months that fit on the screen. */
  setMonthsPerScreen = (monthCount: number): void => {
    this.monthsPerScreen = monthCount;
    this.loadMoreIfNeeded();
  };

  /** Call this when the user has scrolled to the end. */
  loadMore = (): void => {
    this.viewedMonthCount = this.visibleMonths.length;
    this.loadMoreIfNeeded();
  };

  /** Loads the next page until there are more months than the user has seen, and enough to fill the screen. */
  private loadMoreIfNeeded(): void {
    const { sections, isLastPage, hasFailed } = this.selectedList;
    if (hasFailed || sections.length === 0) return;
    const hasEnoughMonths =
      isLastPage || this.visibleMonths.length > Math.max(this.viewedMonthCount, this.monthsPerScreen);
    if (!hasEnoughMonths) this.loadNextPage();
  }

  loadNextPage = (): void => {
    const { isLoading, sections } = this.selectedList;
    if (isLoading || this.navigation.params.paramsPromise) return;
    const { sportKey } = this.state;
    this.updateWorkoutList(sportKey, { isLoading: true, isFirstLoad: sections.length === 0 });
    void this.loadPage(sportKey, this.selectedList);
  };

  private async loadPage(sportType: string, list: WorkoutList): Promise<void> {
    // After the last page, only an empty list is requested again. It may have workouts by now.
    const pageNum = list.isLastPage ? 1 : list.pageNumber;
    const { _onQueryUserMotionRecordingDataList } = this.cloud;
    try {
      const page = await callCloud(_onQueryUserMotionRecordingDataList<MotionRecordingMonth>, {
        sportType,
        pageNum,
        pageSize: PAGE_SIZE,
        deviceId: this.deviceId,
      });
      const sections = appendPage(list.sections, getValidMonths(page));
      this.updateWorkoutList(sportType, {
        sections,
        pageNumber: pageNum + 1,
        isLastPage: !page?.list || (page.pages ?? 0) <= pageNum,
        isLoading: false,
        hasFailed: false,
      });
      if (sections.length === 0 && !this.isUnmounted) toastShort(Strings('select_sport_no_data'));
    } catch (failure) {
      this.updateWorkoutList(sportType, { isLoading: false, hasFailed: true });
      if (!this.isUnmounted) showError(failure);
    }
    this.runAfter(HIDE_LOADING_DELAY_MS, () => this.updateWorkoutList(sportType, { isFirstLoad: false }));
    this.loadMoreIfNeeded();
  }

  private getWorkoutList(sportKey: string): WorkoutList {
    return this.state.listsBySport[sportKey] ?? emptyWorkoutList;
  }

  private updateWorkoutList(sportKey: string, changes: Partial<WorkoutList>): void {
    this.setState({
      listsBySport: {
        ...this.state.listsBySport,
        [sportKey]: { ...this.getWorkoutList(sportKey), ...changes },
      },
    });
  }

  // User actions

  toggleMonth = ({ key }: ExerciseHistorySection): void => {
    const { expandedMonthKeys } = this.selectedList;
    const otherKeys = expandedMonthKeys.filter((expandedKey) => expandedKey !== key);
    this.updateWorkoutList(this.state.sportKey, {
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

  /** Opens the statistics of the selected sport. */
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
