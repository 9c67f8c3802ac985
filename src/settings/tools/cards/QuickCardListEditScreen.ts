import { confirmUnsavedChanges } from '../../../app/navigation/confirmUnsavedChanges';
import type { ScreenNavigation } from '../../../app/navigation/types';
import { saveAndClose } from '../../../app/widgets/saveAndClose';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { ScreenModel } from '../../../platform/ScreenModel';
import type { QuickCardPage } from './pages';
import { maxQuickCardLength } from './QuickCardUtil';

export interface QuickCardListEditParams {
  editDataList?: readonly QuickCardPage[];
  /** Tells whether the watch has taken the pages. */
  updateEditCallback: (pages: readonly QuickCardPage[]) => Promise<boolean>;
  loginInfo: LoginInfo;
  /** For the header. */
  save?: () => void;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    quickCardListEditScreen: QuickCardListEditParams;
  }
}

export interface QuickCardListEditState {
  cardDataLists: readonly QuickCardPage[];
  /** The page that the user is asked about, by its key. */
  deleteKey?: string;
  /** The watch is about to take the pages. */
  loading: boolean;
}

/** Puts the pages in order, deletes and adds some. Nothing of it counts before the user confirms. */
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

  /** Pages beyond those that are shown stay behind them. */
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

  _onClickPushToDetailScreen = (): void =>
    this.navigation.navigate('quickCardDetailScreen', {
      updateQuickCardCallback: this.crateQuickCardCallback,
      loginInfo: this.navigation.params.loginInfo,
    });

  private readonly crateQuickCardCallback = ({ imageList }: QuickCardPage): undefined => {
    const { cardDataLists } = this.state;
    let id = 0;
    while (cardDataLists.some(({ key }) => key === String(id))) id++;
    this.setState({ cardDataLists: [...cardDataLists, { id, key: String(id), imageList }] });
  };

  private readonly _onClickEdit = (): void => {
    // The header can still be tapped while the screen slides away.
    if (!this.navigation.isFocused()) return;
    const { updateEditCallback } = this.navigation.params;
    void saveAndClose(this, this.navigation, () => updateEditCallback(this.state.cardDataLists));
  };
}
