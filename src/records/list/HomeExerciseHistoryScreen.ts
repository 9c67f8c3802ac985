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
import { type FromCard, onceKnown } from '../../stats/fromCard';
import {
  countOf,
  type ExerciseHistoryItem,
  type ExerciseHistorySection,
  type MotionRecordingMonth,
  monthsIn,
  withNews,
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
export interface SportTab {
  /** Of the last one, more may be on the next page. */
  sections: ExerciseHistorySection[];
  /** The keys of the months whose workouts show. */
  unfolded: readonly string[];
  /** The next page to ask for. */
  pageNumber: number;
  isLastPage: boolean;
  /** So many workouts have come while the pages were read, and stand on an earlier one, which is read again. */
  news: { count: number; pageNumber: number };
  isLoading: boolean;
  /** The newest request has failed. */
  hasFailed: boolean;
  /** The page stays shut until the first months are there. */
  isOpening: boolean;
}

interface HistoryState {
  /** The sports to choose from. */
  sportKeys: string[];
  sportKey: string;
  tabs: Readonly<Record<string, SportTab>>;
  showMoreListData: boolean;
}

const noNews = { count: 0, pageNumber: 1 };
const newTab: SportTab = {
  sections: [],
  unfolded: [],
  pageNumber: 1,
  isLastPage: false,
  news: noNews,
  isLoading: false,
  hasFailed: false,
  isOpening: false,
};
const PAGE_SIZE = 100;
const OPENING_END_DELAY = 800;

/** All workouts by month, of one sport or of all. */
export class HomeExerciseHistoryScreen extends ScreenModel<HistoryState> {
  private readonly cloud = new VmWatchFetchAccess();
  /** So many folded months the screen has room for. */
  private room = 0;
  /** So many months the user has scrolled through. */
  private seen = 0;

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
      onceKnown(this, this.navigation, this.load);
    });
    const networks = systemServices.onBackOnline(() => this.tab.hasFailed && this.load());
    this.addCleanup(() => networks.remove());
  }

  get tab(): SportTab {
    return this.state.tabs[this.state.sportKey] ?? newTab;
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

  closeSports = (): void => this.setState({ showMoreListData: false });

  chooseSport = (index: number): void => {
    const sportKey = this.state.sportKeys[index] ?? SportTypeKey.all;
    this.setState({ sportKey, showMoreListData: false });
    this.navigation.setParams({ sportKey });
    this.seen = 0;
    if (this.tab.sections.length === 0) this.load();
    else this.loadOn();
  };

  // Pages

  /** Tells for how many folded months the screen has room. */
  fit = (months: number): void => {
    this.room = months;
    this.loadOn();
  };

  /** The user has scrolled to the end. */
  loadMore = (): void => {
    this.seen = this.months.length;
    this.loadOn();
  };

  /** Goes on until there are more months than the user has seen, and enough of them to fill the screen. */
  private loadOn(): void {
    const { sections, isLastPage, news, hasFailed } = this.tab;
    if (hasFailed || sections.length === 0) return;
    const isEnough = isLastPage || this.months.length > Math.max(this.seen, this.room);
    if (!isEnough || news.count > 0) this.load();
  }

  load = (): void => {
    const { isLoading, sections } = this.tab;
    if (isLoading || this.navigation.params.paramsPromise) return;
    const { sportKey } = this.state;
    this.change(sportKey, { isLoading: true, isOpening: sections.length === 0 });
    void this.loadPage(sportKey, this.tab);
  };

  private async loadPage(sportType: string, { news, isLastPage, pageNumber }: SportTab): Promise<void> {
    const isEarlier = news.count > 0;
    const nextPage = isLastPage ? 1 : pageNumber;
    const pageNum = isEarlier ? news.pageNumber : nextPage;
    try {
      const query = { sportType, pageNum, pageSize: PAGE_SIZE, deviceId: this.deviceId };
      const { _onQueryUserMotionRecordingDataList } = this.cloud;
      const page = await callCloud(_onQueryUserMotionRecordingDataList<MotionRecordingMonth>, query);
      if (isEarlier) this.takeNews(sportType, monthsIn(page));
      else this.take(sportType, pageNum, page);
      this.change(sportType, { isLoading: false, hasFailed: false });
    } catch (failure) {
      this.change(sportType, { isLoading: false, hasFailed: true });
      if (!this.isUnmounted) showError(failure);
    }
    this.runAfter(OPENING_END_DELAY, () => this.change(sportType, { isOpening: false }));
    this.loadOn();
  }

  private take(
    sportType: string,
    pageNum: number,
    page: { list?: MotionRecordingMonth[]; pages?: number } | undefined,
  ): void {
    const list = monthsIn(page);
    const { sections } = this.tabOf(sportType);
    const merged = withPage(sections, list, sportType);
    const double = countOf(sections) + countOf(list) - countOf(merged);
    this.change(sportType, {
      sections: merged,
      pageNumber: pageNum + 1,
      isLastPage: !page?.list || (page.pages ?? 0) <= pageNum,
      news: { count: double, pageNumber: 1 },
    });
    if (merged.length === 0 && !this.isUnmounted) toastShort(Strings('select_sport_no_data'));
  }

  private takeNews(sportType: string, list: MotionRecordingMonth[]): void {
    const { sections, news, pageNumber } = this.tabOf(sportType);
    const merged = withNews(sections, list, sportType);
    const count = news.count - (countOf(merged) - countOf(sections));
    const next = news.pageNumber + 1;
    this.change(sportType, {
      sections: merged,
      news: next < pageNumber ? { count, pageNumber: next } : noNews,
    });
  }

  private tabOf(sportKey: string): SportTab {
    return this.state.tabs[sportKey] ?? newTab;
  }

  private change(sportKey: string, changes: Partial<SportTab>): void {
    this.setState({ tabs: { ...this.state.tabs, [sportKey]: { ...this.tabOf(sportKey), ...changes } } });
  }

  // What can be tapped

  fold = ({ key }: ExerciseHistorySection): void => {
    const { unfolded } = this.tab;
    const others = unfolded.filter((each) => each !== key);
    this.change(this.state.sportKey, {
      unfolded: others.length < unfolded.length ? others : [...unfolded, key],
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
