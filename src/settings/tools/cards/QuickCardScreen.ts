import type { ScreenNavigation } from '../../../app/navigation/types';
import { runWithLoading } from '../../../app/widgets/runWithLoading';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { EntryDraft } from '../../../device/EntryDraft';
import { parseList, WatchList } from '../../../device/WatchList';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { ScreenModel } from '../../../platform/ScreenModel';
import { encodePages, getPageContentKey, parsePages, type QuickCardPage, renumberPages } from './pages';
import { maxQuickCardLength } from './QuickCardUtil';

export interface QuickCardParams {
  mac: string;
  pid: string;
  loginInfo: LoginInfo;
  /** Set by this screen, and called by the button in its header. */
  edit?: () => void;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    quickCardScreen: QuickCardParams;
  }
}

export interface QuickCardState {
  /** Undefined until the watch has responded. */
  cardDataLists?: readonly QuickCardPage[];
  loading: boolean;
}

/** Shows the pages of small cards that are next to the watch face. Only this screen sends them to the watch. */
export class QuickCardScreen extends ScreenModel<QuickCardState> {
  private readonly watchList: WatchList<QuickCardPage>;

  constructor(private readonly navigation: ScreenNavigation<QuickCardParams>) {
    super({ loading: true });
    const { mac } = navigation.params;
    this.watchList = new WatchList({
      mac,
      readValue: async () => parsePages(parseList(await Iot.devicesManager.getQuickCardList(mac))),
      writeValue: (pages) => Iot.devicesManager.setQuickCardList(mac, encodePages(pages)),
      getId: getPageContentKey,
      showValue: (cardDataLists) => this.setState({ cardDataLists }),
    });
  }

  override onMount(): void {
    this.navigation.setParams({ edit: () => void this._onClickPushToListEdit() });
    void this.readPages();
  }

  readPages = (): Promise<boolean> => runWithLoading(this, () => this.watchList.read());

  /** Opens the editor for one page. */
  _onClickQuickCardDetail = (page: QuickCardPage): void => {
    const { loginInfo } = this.navigation.params;
    const draft = new EntryDraft(this.watchList, this.watchList.createEntry(page));
    this.navigation.navigate('quickCardDetailScreen', {
      editCardData: page,
      updateQuickCardCallback: ({ imageList }) =>
        draft.save((currentPage, pages) => {
          if (currentPage) return { ...currentPage, imageList };
          const id = pages.length;
          return id < maxQuickCardLength ? { id, key: String(id), imageList } : getCardLimitMessage();
        }),
      loginInfo,
    });
  };

  /**
   * Opens the editor for the list of pages. Reads them from the watch first if necessary, because the editor returns
   * the complete list.
   */
  _onClickPushToListEdit = async (): Promise<void> => {
    if (!this.watchList.value && !(await this.readPages())) return;
    const { loginInfo } = this.navigation.params;
    const originalPages = this.watchList.value ?? [];
    const deletedPages = new Set<QuickCardPage>();
    this.navigation.navigate('quickCardListEditScreen', {
      editDataList: originalPages,
      updateEditCallback: (editedPages) =>
        this.watchList.change((pages) => this.mergePages(pages, originalPages, editedPages, deletedPages)),
      loginInfo,
    });
  };

  /**
   * Combines the edited pages with changes that were made on the watch in the meantime: leaves out pages that were
   * deleted there, and adds new ones.
   */
  private mergePages(
    pages: readonly QuickCardPage[],
    originalPages: readonly QuickCardPage[],
    editedPages: readonly QuickCardPage[],
    deletedPages: Set<QuickCardPage>,
  ): QuickCardPage[] | string {
    const currentPageByOriginal = this.findCurrentPages(pages, originalPages, deletedPages);
    const currentPages = [...currentPageByOriginal.values()];
    const newPages = editedPages.filter((page) => !originalPages.includes(page));
    const newContentKeys = newPages.map(getPageContentKey);
    // A new page may already be on the watch, from an attempt that seemed to fail.
    const pagesAddedOnWatch = pages.filter(
      (page) => !currentPages.includes(page) && !newContentKeys.includes(getPageContentKey(page)),
    );
    const mergedPages = [
      ...editedPages.flatMap((page) =>
        newPages.includes(page) ? page : (currentPageByOriginal.get(page) ?? []),
      ),
      ...pagesAddedOnWatch,
    ];
    return mergedPages.length > Math.max(maxQuickCardLength, pages.length)
      ? getCardLimitMessage()
      : renumberPages(mergedPages);
  }

  /**
   * Finds the original pages that are still on the watch, and adds the others to `deletedPages`.
   *
   * Pages in `deletedPages` stay deleted, even if a later attempt finds a page with the same cards on the watch: it may
   * be one of the edited pages, sent by an attempt that seemed to fail.
   */
  private findCurrentPages(
    pages: readonly QuickCardPage[],
    originalPages: readonly QuickCardPage[],
    deletedPages: Set<QuickCardPage>,
  ): Map<QuickCardPage, QuickCardPage> {
    const currentPageByOriginal = new Map<QuickCardPage, QuickCardPage>();
    for (const [index, originalPage] of originalPages.entries()) {
      if (deletedPages.has(originalPage)) continue;
      const currentPage = this.watchList.findCurrentItem(pages, { snapshot: originalPages, index });
      if (currentPage) currentPageByOriginal.set(originalPage, currentPage);
      else deletedPages.add(originalPage);
    }
    return currentPageByOriginal;
  }
}

const getCardLimitMessage = () => Strings('quick_card_error_tips2');
