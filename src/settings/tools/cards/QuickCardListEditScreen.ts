import { confirmUnsavedChanges } from '../../../app/navigation/confirmUnsavedChanges';
import type { ScreenNavigation } from '../../../app/navigation/types';
import { saveAndClose } from '../../../app/widgets/saveAndClose';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { ScreenModel } from '../../../platform/ScreenModel';
import type { QuickCardPage } from './pages';
import { maxQuickCardLength } from './QuickCardUtil';

export interface QuickCardListEditParams {
  editDataList?: readonly QuickCardPage[];
  /** Sends the pages to the watch. Returns whether the watch accepted them. */
  updateEditCallback: (pages: readonly QuickCardPage[]) => Promise<boolean>;
  loginInfo: LoginInfo;
  /** Set by this screen, and called by the button in its header. */
  save?: () => void;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    quickCardListEditScreen: QuickCardListEditParams;
  }
}

export interface QuickCardListEditState {
  cardDataLists: readonly QuickCardPage[];
  /** Key of the page that the open dialog is about. */
  deleteKey?: string;
  /** Whether the pages are being saved. */
  loading: boolean;
}

/** Reorders, deletes and adds pages of cards. Nothing is saved before the user confirms. */
export class QuickCardListEditScreen extends ScreenModel<QuickCardListEditState> {
  constructor(private readonly navigation: ScreenNavigation<QuickCardListEditParams>) {
    super({ cardDataLists: navigation.params.editDataList ?? [], loading: false });
  }

  override onMount(): void {
    this.navigation.setParams({ save: this._onClickEdit });
    const { cardDataLists: originalPages } = this.state;
    confirmUnsavedChanges(this.navigation, () => {
      const { cardDataLists: pages, loading } = this.state;
      if (loading) return false;
      return (
        pages.length !== originalPages.length || pages.some((page, index) => page !== originalPages[index])
      );
    });
  }

  /** Changes the order of the shown pages. Pages beyond the limit stay behind them. */
  reorderPages = (shownPages: readonly QuickCardPage[]): void =>
    this.setState({ cardDataLists: [...shownPages, ...this.state.cardDataLists.slice(maxQuickCardLength)] });

  openDeleteDialog = ({ key }: QuickCardPage): void => this.setState({ deleteKey: key });

  closeDeleteDialog = (): void => this.setState({ deleteKey: undefined });

  deletePage = (): void => {
    const { cardDataLists, deleteKey } = this.state;
    this.setState({
      cardDataLists: cardDataLists.filter(({ key }) => key !== deleteKey),
      deleteKey: undefined,
    });
  };

  /** Opens the editor for a new page. */
  _onClickPushToDetailScreen = (): void =>
    this.navigation.navigate('quickCardDetailScreen', {
      updateQuickCardCallback: this.crateQuickCardCallback,
      loginInfo: this.navigation.params.loginInfo,
    });

  /** Adds a new page to the list, with a key that isn't in use. */
  private readonly crateQuickCardCallback = ({ imageList }: QuickCardPage): undefined => {
    const { cardDataLists } = this.state;
    let id = 0;
    while (cardDataLists.some(({ key }) => key === String(id))) id++;
    this.setState({ cardDataLists: [...cardDataLists, { id, key: String(id), imageList }] });
  };

  /** Saves the pages and closes the screen. */
  private readonly _onClickEdit = (): void => {
    // The user can still tap the header while the screen is closing.
    if (!this.navigation.isFocused()) return;
    const { updateEditCallback } = this.navigation.params;
    void saveAndClose(this, this.navigation, () => updateEditCallback(this.state.cardDataLists));
  };
}
