/*
 * Runs the search for the term in the navigation params and keeps its faces, count and loading
 * flags as state for the view. Mounting starts the search. If the first result is empty, one more
 * search with an empty keyword follows, and its faces count as popular. A failed request leads to
 * a state from which searchAgain can start over.
 */
import type { Dynamics } from '../../app/context/dynamics';
import type { ScreenNavigation } from '../../app/navigation/types';
import { showError } from '../../app/widgets/showError';
import type { FaceRecord } from '../../cloud/access/VmDialAccess';
import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ScreenModel } from '../../platform/ScreenModel';
import type { DialItem } from '../faces/DialItem';
import { getFaceLanguage, getValidRecords, toStoreFace } from '../faces/faceRecords';
import type { WatchFaces } from '../watch/WatchFaces';

export interface DialsSearchResultParams {
  watchFaces: WatchFaces;
  /** The search term. */
  resultTag: string;
}

interface DialsSearchResultState {
  searchDataList: DialItem[];
  /** Undefined until the cloud has responded. */
  totalCount: number | undefined;
  /** Whether the list shows popular watch faces instead of results. */
  isPopular: boolean;
  hasFailed: boolean;
  showDownLoading: boolean;
}

/**
 * Only page 1 is requested, with this page size, so there is no paging to further results.
 */
const MAX_RESULTS = 200;
/**
 * Shorter than the 800 ms after which loading ends, so the popular request starts while the
 * loading view is still up.
 */
const POPULAR_DELAY_MS = 600;
const LOADING_END_DELAY_MS = { found: 800, failed: 600 };

/** Shows the watch faces that match a search term, or popular ones if there are none. */
export class DialsSearchResultScreen extends ScreenModel<DialsSearchResultState> {
  constructor(
    private readonly navigation: ScreenNavigation<DialsSearchResultParams>,
    private readonly dynamics: Pick<Dynamics, 'language' | 'theme'>,
  ) {
    // Trimming only decides whether the term counts as empty. The request still gets the original
    // text, so a single space is sent as a space.
    const isPopular = navigation.params.resultTag.trim() === '';
    super({
      searchDataList: [],
      totalCount: undefined,
      isPopular,
      hasFailed: false,
      showDownLoading: true,
    });
  }

  override onMount(): void {
    void this.search(this.navigation.params.resultTag);
  }

  searchAgain = (): void => {
    this.setState({ hasFailed: false, showDownLoading: true });
    void this.search(this.navigation.params.resultTag);
  };

  openFace = (dialItem: DialItem): void => {
    const { watchFaces } = this.navigation.params;
    this.navigation.navigate('dialDetailScreen', {
      watchFaces,
      dialItem,
      relatedFaces: this.state.searchDataList,
    });
  };

  /**
   * The flag limits the chain to two requests: x finds nothing, the empty keyword is searched with
   * isFallback set, and another empty result ends it.
   */
  private async search(keyword: string, isFallback = false): Promise<void> {
    const searchDataList = await this.requestFaces(keyword);
    // Undefined means that the request failed and requestFaces has dealt with it, whereas an empty
    // list is a valid result and continues below.
    if (!searchDataList) return;
    // Popular faces are no matches, so with two of them listed the count is still 0.
    this.setState({ searchDataList, totalCount: this.state.isPopular ? 0 : searchDataList.length });
    this.runAfter(LOADING_END_DELAY_MS.found, () => this.setState({ showDownLoading: false }));
    if (searchDataList.length === 0 && !isFallback) this.searchPopularFacesLater();
  }

  /** Requests the watch faces that match the search term. If that fails, shows the error and returns undefined. */
  private async requestFaces(keyword: string): Promise<DialItem[] | undefined> {
    const { pid } = this.navigation.params.watchFaces.watch;
    const faceLanguage = getFaceLanguage(this.dynamics.language.languageId);
    const params = { keyword, pid, pageNum: 1, pageSize: MAX_RESULTS, region: faceLanguage };
    let records: FaceRecord[];
    try {
      records = await callCloud(new VmWatchFetchAccess()._onGetSearchDial, params, getValidRecords);
    } catch (error) {
      // The message appears at once, but the retry option only when loading ends 600 ms later.
      showError(error);
      this.runAfter(LOADING_END_DELAY_MS.failed, () =>
        this.setState({ hasFailed: true, showDownLoading: false }),
      );
      return undefined;
    }
    return records.map((record) => toStoreFace(record, pid, this.dynamics));
  }

  /** Searches for popular watch faces, which the cloud returns for an empty search term. */
  private searchPopularFacesLater(): void {
    this.runAfter(POPULAR_DELAY_MS, () => {
      // Must be set before the search, which reads it to keep the count at 0 when the popular
      // faces arrive.
      this.setState({ isPopular: true });
      void this.search('', true);
    });
  }
}
