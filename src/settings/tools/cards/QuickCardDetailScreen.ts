import { confirmUnsavedChanges } from '../../../app/navigation/confirmUnsavedChanges';
import type { ScreenNavigation } from '../../../app/navigation/types';
import { saveAndClose } from '../../../app/widgets/saveAndClose';
import { toastShort } from '../../../app/widgets/toast';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { Strings } from '../../../i18n/lookup';
import { ScreenModel } from '../../../platform/ScreenModel';
import {
  createCatalogue,
  getCardFamily,
  type QuickCardCatalogueEntry,
  type QuickCardCatalogueSection,
} from './catalogue';
import {
  createEmptySlot,
  isEmptySlot,
  type QuickCardPage,
  type QuickCardSlot,
  SLOTS_PER_PAGE,
} from './pages';
import type { QuickCardSportItem } from './QuickCardCommonSportScreen';
import { addCard, findFreeSlot, removeCard } from './slots';

export interface QuickCardDetailParams {
  /** The page to edit. If left out, a new one is created. */
  editCardData?: QuickCardPage;
  /**
   * Receives the page when the user confirms. If the callback sends it to the watch, it returns whether the watch
   * accepted it.
   */
  updateQuickCardCallback?: (page: QuickCardPage) => Promise<boolean> | undefined;
  loginInfo: LoginInfo;
  /** Set by this screen, and called by the button in its header. */
  save?: () => void;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    quickCardDetailScreen: QuickCardDetailParams;
  }
}

export interface QuickCardDetailState {
  /** Slots of the page. */
  selectedDataList: readonly QuickCardSlot[];
  /** Cards that can be added. The sport cards have the sport that the user selected last. */
  detailDataList: readonly QuickCardCatalogueSection[];
  /** Whether the page is being saved. */
  loading: boolean;
}

const NEW_PAGE = { id: -1, key: '-1' };

const getCardId = (slot: QuickCardSlot) => (isEmptySlot(slot) ? 0 : slot.index);

/** Edits one page of cards. The previous screen receives the page when the user confirms. */
export class QuickCardDetailScreen extends ScreenModel<QuickCardDetailState> {
  private readonly originalSlots: readonly QuickCardSlot[];

  constructor(private readonly navigation: ScreenNavigation<QuickCardDetailParams>) {
    const { editCardData } = navigation.params;
    const originalSlots =
      editCardData?.imageList ?? Array.from({ length: SLOTS_PER_PAGE }, (_, index) => createEmptySlot(index));
    super({ selectedDataList: originalSlots, detailDataList: createCatalogue(Strings), loading: false });
    this.originalSlots = originalSlots;
  }

  override onMount(): void {
    this.navigation.setParams({ save: this._onClickEdit });
    confirmUnsavedChanges(this.navigation, () => {
      const { selectedDataList, loading } = this.state;
      const hasChanged = (slot: QuickCardSlot, index: number) =>
        getCardId(slot) !== getCardId(this.originalSlots[index] ?? slot);
      return !loading && selectedDataList.some(hasChanged);
    });
  }

  /** Adds a card to the page. Shows a message if the page has no space, or already has a card of the same family. */
  _onClickAddQuickCard = (card: QuickCardCatalogueEntry): void => {
    const { selectedDataList } = this.state;
    if (selectedDataList.some(({ title }) => title === getCardFamily(card.key))) {
      toastShort(Strings('quick_card_error_tips'));
      return;
    }
    const slotIndex = findFreeSlot(selectedDataList, card.type);
    if (slotIndex === undefined) toastShort(Strings('quick_card_error_tips2'));
    else this.setState({ selectedDataList: addCard(selectedDataList, slotIndex, card) });
  };

  /** Removes the card in a slot. */
  _onClickDeleteSelect = (slotIndex: number): void => {
    const { selectedDataList } = this.state;
    const slot = selectedDataList[slotIndex];
    if (slot && !isEmptySlot(slot))
      this.setState({ selectedDataList: removeCard(selectedDataList, slotIndex) });
  };

  /** Opens the screen on which the user selects a sport. */
  _onPushToCommonSportList = (): void =>
    this.navigation.navigate('quickCardCommonSport', {
      selectSportCallback: this._selectSportCallback,
      loginInfo: this.navigation.params.loginInfo,
    });

  /** Sets the sport of cards that will be added. Sport cards on the page keep theirs. */
  private readonly _selectSportCallback = ({ sportId }: QuickCardSportItem): void =>
    this.setState({
      detailDataList: this.state.detailDataList.map((section) => ({
        ...section,
        data: section.data.map((card) => (card.sportId ? { ...card, sportId } : card)),
      })),
    });

  /** Saves the page and closes the screen. */
  private readonly _onClickEdit = (): void => {
    // The user can still tap the header while the screen is closing.
    if (!this.navigation.isFocused() || this.state.loading) return;
    const { selectedDataList } = this.state;
    if (selectedDataList.every(isEmptySlot)) {
      toastShort(Strings('select_more_widget'));
      return;
    }
    const { editCardData, updateQuickCardCallback } = this.navigation.params;
    const { id, key } = editCardData ?? NEW_PAGE;
    const imageList = selectedDataList.map((slot) => ({ ...slot, index: getCardId(slot) }));
    const savePromise = updateQuickCardCallback?.({ id, key, imageList });
    if (savePromise) void saveAndClose(this, this.navigation, () => savePromise);
    else this.navigation.pop();
  };
}
