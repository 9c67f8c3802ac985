import { confirmUnsavedChanges } from '../../app/navigation/confirmUnsavedChanges';
import type { ScreenNavigation } from '../../app/navigation/types';
import { showError } from '../../app/widgets/showError';
import { requestCommonSports } from '../../cloud/commonSportsRequests';
import type { LoginInfo } from '../../cloud/loginInfo';
import {
  createUserSportLists,
  isSupportedByModel,
  type SportListItem,
  type SportListSection,
} from '../../device/sportCatalogue';
import { EditedValues } from '../../platform/EditedValues';
import { isDeepEqual } from '../../platform/isDeepEqual';
import { ScreenModel } from '../../platform/ScreenModel';
import { getCommonSports, withCommonSports } from './commonSports';
import { saveCommonSports } from './saveCommonSports';
import { toggleSport } from './toggleSport';

export interface SportsListParams {
  mac: string;
  pid: string;
  loginInfo: LoginInfo;
  /** Set by the screen for the buttons in its header. */
  isEdit?: boolean;
  editSport?: () => void;
  cancelEdit?: () => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    sportsListScreen: SportsListParams;
  }
}

interface SportsListState {
  /** The common sports, followed by all sports grouped by category. Undefined until they have loaded. */
  sections: SportListSection[] | undefined;
  /** The user's unsaved changes. Undefined if the user isn't editing. */
  draft: SportListSection[] | undefined;
  searchText: string;
  /** Whether the sports could not be loaded. */
  hasLoadError: boolean;
}

interface CommonSports {
  sports: readonly SportListItem[];
}

/**
 * Lets the user choose and sort the common sports, which the watch offers first. The watch and the cloud have the same
 * list.
 */
export class SportsListScreen extends ScreenModel<SportsListState> {
  /** Undefined until the sports have loaded. */
  private commonSports: EditedValues<CommonSports> | undefined;

  constructor(private readonly navigation: ScreenNavigation<SportsListParams>) {
    super({ sections: undefined, draft: undefined, searchText: '', hasLoadError: false });
  }

  override onMount(): void {
    this.navigation.setParams({ editSport: () => void this.startOrSaveEdit(), cancelEdit: this.cancelEdit });
    confirmUnsavedChanges(
      this.navigation,
      () => this.state.draft !== undefined && !isDeepEqual(this.state.draft, this.state.sections),
      () => (this.state.draft ? this.cancelEdit() : this.navigation.pop()),
    );
    void this.loadSports();
  }

  /** Shows new common sports at once, and saves them. If that fails, shows the previous ones again. */
  readonly saveSports = async (sports: readonly SportListItem[]): Promise<boolean> => {
    const { commonSports } = this;
    if (!commonSports) return false;
    return commonSports.change({ sports }, async () => {
      const isSaved = await saveCommonSports(this.navigation.params.mac, sports);
      if (isSaved) commonSports.updateSaved({ sports });
      return isSaved;
    });
  };

  readonly search = (searchText: string): void => this.setState({ searchText });

  readonly toggleSport = (sport: SportListItem): void => {
    const { draft } = this.state;
    if (draft) this.setState({ draft: toggleSport(draft, sport) });
  };

  private readonly cancelEdit = (): void => this.setDraft(undefined);

  private setDraft(draft: SportListSection[] | undefined): void {
    this.setState({ draft, searchText: '' });
    this.navigation.setParams({ isEdit: draft !== undefined });
  }

  private async startOrSaveEdit(): Promise<void> {
    const { draft, sections } = this.state;
    if (!sections) await this.loadSports();
    else if (!draft) this.setDraft(sections);
    else await this.saveDraft(draft);
  }

  private async saveDraft(draft: SportListSection[]): Promise<void> {
    const isSaved = await this.saveSports(getCommonSports(draft));
    // Keep changes that the user has made in the meantime.
    if (isSaved && this.state.draft === draft) this.setDraft(undefined);
  }

  /** Loads the user's sports. Until then, nothing can be changed, because it would overwrite the user's list. */
  readonly loadSports = async (): Promise<void> => {
    const { pid } = this.navigation.params;
    this.setState({ hasLoadError: false });
    try {
      const { allSportList } = await requestCommonSports(createUserSportLists);
      const supportedSections = allSportList.map(
        (section): SportListSection => ({
          ...section,
          data: [section.data[0].filter(({ key }) => isSupportedByModel(key, pid))],
        }),
      );
      const commonSports = new EditedValues<CommonSports>({ sports: [] }, ({ sports }) =>
        this.setState({ sections: withCommonSports(supportedSections, sports) }),
      );
      commonSports.updateSaved({ sports: getCommonSports(supportedSections) });
      this.commonSports = commonSports;
    } catch (failure) {
      this.setState({ hasLoadError: true });
      showError(failure);
    }
  };
}
