import type { ScreenNavigation } from '../../../app/navigation/types';
import { whileWaiting } from '../../../app/widgets/whileWaiting';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { EntryDraft } from '../../../device/EntryDraft';
import { listIn, WatchList } from '../../../device/WatchList';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { ScreenModel } from '../../../platform/ScreenModel';
import { identityOf, numbered, pagesOnWatch, pagesToSend, type QuickCardPage } from './pages';
import { maxQuickCardLength } from './QuickCardUtil';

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
      read: async () => pagesOnWatch(listIn(await Iot.devicesManager.getQuickCardList(mac))),
      write: (pages) => Iot.devicesManager.setQuickCardList(mac, pagesToSend(pages)),
      idOf: identityOf,
      show: (cardDataLists) => this.setState({ cardDataLists }),
    });
  }

  override onMount(): void {
    this.navigation.setParams({ edit: () => void this._onClickPushToListEdit() });
    void this.read();
  }

  read = (): Promise<boolean> => whileWaiting(this, () => this.list.read());

  _onClickQuickCardDetail = (page: QuickCardPage): void => {
    const { loginInfo } = this.navigation.params;
    const draft = new EntryDraft(this.list, this.list.entry(page));
    this.navigation.navigate('quickCardDetailScreen', {
      editCardData: page,
      updateQuickCardCallback: ({ imageList }) =>
        draft.save((now, { length: id }) => {
          if (now) return { ...now, imageList };
          return id < maxQuickCardLength ? { id, key: String(id), imageList } : noRoom();
        }),
      loginInfo,
    });
  };

  /** The editor gives back the whole list, so it has to know it. */
  _onClickPushToListEdit = async (): Promise<void> => {
    if (!this.list.value && !(await this.read())) return;
    const { loginInfo } = this.navigation.params;
    const before = this.list.value ?? [];
    const gone = new Set<QuickCardPage>();
    this.navigation.navigate('quickCardListEditScreen', {
      editDataList: before,
      updateEditCallback: (wanted) => this.list.change((pages) => this.arranged(pages, before, wanted, gone)),
      loginInfo,
    });
  };

  /**
   * As the user wants the pages, but for what the wearer has deleted, and with what he has added. What was `gone` once
   * stays so: another with the same cards may be one of these, arrived with an attempt that seemed to fail.
   */
  private arranged(
    pages: readonly QuickCardPage[],
    before: readonly QuickCardPage[],
    wanted: readonly QuickCardPage[],
    gone: Set<QuickCardPage>,
  ): QuickCardPage[] | string {
    const kept = new Map(
      before.map((page, place) => {
        const now = gone.has(page) ? undefined : this.list.find(pages, { among: before, place });
        if (!now) gone.add(page);
        return [page, now];
      }),
    );
    const known = [...kept.values()];
    const composed = wanted.filter((page) => !kept.has(page)).map(identityOf);
    // What was composed here may have arrived with an attempt that seemed to fail.
    const added = pages.filter((page) => !known.includes(page) && !composed.includes(identityOf(page)));
    const all = [...wanted.flatMap((page) => (kept.has(page) ? (kept.get(page) ?? []) : page)), ...added];
    return all.length > Math.max(maxQuickCardLength, pages.length) ? noRoom() : numbered(all);
  }
}

const noRoom = () => Strings('quick_card_error_tips2');
