import { guardChanges } from '../../../app/navigation/guardChanges';
import type { ScreenNavigation } from '../../../app/navigation/types';
import { saveAndClose } from '../../../app/widgets/saveAndClose';
import { toastShort } from '../../../app/widgets/toast';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { Strings } from '../../../i18n/lookup';
import { ScreenModel } from '../../../platform/ScreenModel';
import { placeFor, withCard, withoutCard } from './arrange';
import {
  catalogue,
  familyOf,
  type QuickCardCatalogueEntry,
  type QuickCardCatalogueSection,
} from './catalogue';
import { emptySlot, isEmpty, PLACES, type QuickCardPage, type QuickCardSlot } from './pages';
import type { QuickCardSportItem } from './QuickCardCommonSportScreen';

export interface QuickCardDetailParams {
  /** Without one, a new page. */
  editCardData?: QuickCardPage;
  /** Tells whether the watch has taken the page, where that is what it is for. */
  updateQuickCardCallback?: (page: QuickCardPage) => Promise<boolean> | undefined;
  loginInfo: LoginInfo;
  /** For the header. */
  save?: () => void;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    quickCardDetailScreen: QuickCardDetailParams;
  }
}

export interface QuickCardDetailState {
  selectedDataList: readonly QuickCardSlot[];
  /** The cards to choose from; sport cards with the sport that the next one will show. */
  detailDataList: readonly QuickCardCatalogueSection[];
  /** The watch is about to take the page. */
  loading: boolean;
}

const NEW_PAGE = { id: -1, key: '-1' };

const cardIn = (slot: QuickCardSlot) => (isEmpty(slot) ? 0 : slot.index);

/** Composes one page of cards. The screen that has opened it gets the page when the user confirms. */
export class QuickCardDetailScreen extends ScreenModel<QuickCardDetailState> {
  private readonly before: readonly QuickCardSlot[];

  constructor(private readonly navigation: ScreenNavigation<QuickCardDetailParams>) {
    const { editCardData } = navigation.params;
    const before = editCardData?.imageList ?? Array.from({ length: PLACES }, (_, place) => emptySlot(place));
    super({ selectedDataList: before, detailDataList: catalogue(Strings), loading: false });
    this.before = before;
  }

  override onMount(): void {
    this.navigation.setParams({ save: this._onClickEdit });
    guardChanges(this.navigation, () => {
      const { selectedDataList, loading } = this.state;
      const isOther = (slot: QuickCardSlot, place: number) =>
        cardIn(slot) !== cardIn(this.before[place] ?? slot);
      return !loading && selectedDataList.some(isOther);
    });
  }

  _onClickAddQuickCard = (card: QuickCardCatalogueEntry): void => {
    const { selectedDataList } = this.state;
    if (selectedDataList.some(({ title }) => title === familyOf(card.key))) {
      toastShort(Strings('quick_card_error_tips'));
      return;
    }
    const place = placeFor(selectedDataList, card.type);
    if (place === undefined) toastShort(Strings('quick_card_error_tips2'));
    else this.setState({ selectedDataList: withCard(selectedDataList, place, card) });
  };

  _onClickDeleteSelect = (place: number): void => {
    const { selectedDataList } = this.state;
    const slot = selectedDataList[place];
    if (slot && !isEmpty(slot)) this.setState({ selectedDataList: withoutCard(selectedDataList, place) });
  };

  _onPushToCommonSportList = (): void =>
    this.navigation.navigate('quickCardCommonSport', {
      selectSportCallback: this._selectSportCallback,
      loginInfo: this.navigation.params.loginInfo,
    });

  /** For the sport cards to come; those on the page keep theirs. */
  private readonly _selectSportCallback = ({ sportId }: QuickCardSportItem): void =>
    this.setState({
      detailDataList: this.state.detailDataList.map((section) => ({
        ...section,
        data: section.data.map((card) => (card.sportId ? { ...card, sportId } : card)),
      })),
    });

  private readonly _onClickEdit = (): void => {
    // The header can still be tapped while the screen slides away.
    if (!this.navigation.isFocused() || this.state.loading) return;
    const { selectedDataList } = this.state;
    if (selectedDataList.every(isEmpty)) {
      toastShort(Strings('select_more_widget'));
      return;
    }
    const { editCardData, updateQuickCardCallback } = this.navigation.params;
    const { id, key } = editCardData ?? NEW_PAGE;
    const imageList = selectedDataList.map((slot) => ({ ...slot, index: cardIn(slot) }));
    const saved = updateQuickCardCallback?.({ id, key, imageList });
    if (saved) void saveAndClose(this, this.navigation, () => saved);
    else this.navigation.pop();
  };
}
