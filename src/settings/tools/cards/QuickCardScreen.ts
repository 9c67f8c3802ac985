import type { ScreenNavigation } from '../../../app/navigation/types';
import { whileWaiting } from '../../../app/widgets/whileWaiting';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { WatchList } from '../../../device/WatchList';
import { fromPlatformForm } from '../../../platform/native/conventions';
import { Iot } from '../../../platform/native/Iot';
import { ScreenModel } from '../../../platform/ScreenModel';
import { numbered, pagesOnWatch, pagesToSend, type QuickCardPage } from './pages';

export interface QuickCardParams {
  mac: string;
  pid: string;
  loginInfo: LoginInfo;
  /** For the header. */
  edit?: () => void;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    quickCardScreen: QuickCardParams;
  }
}

export interface QuickCardState {
  /** Undefined until the watch has told. */
  cardDataLists?: readonly QuickCardPage[];
  loading: boolean;
}

/** The pages of small cards that the wearer finds beside the watch face. Only here they are written to the watch. */
export class QuickCardScreen extends ScreenModel<QuickCardState> {
  private readonly list: WatchList<QuickCardPage>;

  constructor(private readonly navigation: ScreenNavigation<QuickCardParams>) {
    super({ loading: true });
    const { mac } = navigation.params;
    this.list = new WatchList({
      mac,
      read: async () => pagesOnWatch(fromPlatformForm(await Iot.devicesManager.getQuickCardList(mac))),
      write: (pages) => Iot.devicesManager.setQuickCardList(mac, pagesToSend(pages)),
      show: (cardDataLists) => this.setState({ cardDataLists }),
    });
  }

  override open(): void {
    this.navigation.setParams({ edit: () => void this._onClickPushToListEdit() });
    void this.read();
  }

  _onClickQuickCardDetail = (page: QuickCardPage): void => {
    const { loginInfo } = this.navigation.params;
    this.navigation.navigate('quickCardDetailScreen', {
      editCardData: page,
      updateQuickCardCallback: this.updateQuickCardCallback,
      loginInfo,
    });
  };

  /** The editor gives back the whole list, so it has to know it. */
  _onClickPushToListEdit = async (): Promise<void> => {
    if (!this.list.value && !(await this.read())) return;
    const { loginInfo } = this.navigation.params;
    this.navigation.navigate('quickCardListEditScreen', {
      editDataList: this.list.value,
      updateEditCallback: this.updateEditCallback,
      loginInfo,
    });
  };

  private readonly updateQuickCardCallback = (page: QuickCardPage): void =>
    void this.list.change((pages) => {
      const isKnown = pages.some(({ id }) => id === page.id);
      return isKnown ? pages.map((one) => (one.id === page.id ? page : one)) : numbered([...pages, page]);
    });

  private readonly updateEditCallback = (pages: readonly QuickCardPage[]): void =>
    void this.list.change(() => numbered(pages));

  private read(): Promise<boolean> {
    return whileWaiting(this, () => this.list.read());
  }
}
