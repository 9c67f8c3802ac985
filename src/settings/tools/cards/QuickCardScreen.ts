import type { ScreenNavigation } from '../../../app/navigation/types';
import { runWithLoading } from '../../../app/widgets/runWithLoading';
import type { LoginInfo } from '../../../cloud/loginInfo';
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
      getKey: getPageContentKey,
      showValue: (pages) => this.setState({ cardDataLists: renumberPages(pages) }),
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
    // The ID of a shown page is its position.
    const originalPage = this.watchList.value?.[page.id];
    this.navigation.navigate('quickCardDetailScreen', {
      editCardData: page,
      updateQuickCardCallback: (editedPage) =>
        this.watchList.saveEntry(editedPage, originalPage, (pages) =>
          pages.length < maxQuickCardLength ? [...pages, editedPage] : Strings('quick_card_error_tips2'),
        ),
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
    this.navigation.navigate('quickCardListEditScreen', {
      editDataList: this.state.cardDataLists,
      updateEditCallback: (pages) => this.watchList.change(() => [...pages]),
      loginInfo,
    });
  };
}
