import { guardChanges } from '../../app/navigation/guardChanges';
import type { ScreenNavigation } from '../../app/navigation/types';
import { showError } from '../../app/widgets/showError';
import { toastShort } from '../../app/widgets/toast';
import { callCloud } from '../../cloud/callCloud';
import type { LoginInfo } from '../../cloud/loginInfo';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import {
  isKnownToModel,
  type SportListItem,
  type SportListSection,
  withOwnSports,
} from '../../device/sportCatalogue';
import { WatchSetting } from '../../device/WatchSetting';
import { Strings } from '../../i18n/lookup';
import type { Clock } from '../../platform/clock';
import { ScreenModel } from '../../platform/ScreenModel';
import { saveCommonSports, settleCommonSports } from './saveCommonSports';
import { commonSports, withCommonSports } from './sportSelection';
import { tapSport } from './tapSport';

export interface SportsListParams {
  mac: string;
  pid: string;
  loginInfo: LoginInfo;
  /** For the header. */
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
  /** The common sports, followed by all sports in their sections. None until the cloud has told them. */
  sections: SportListSection[] | undefined;
  /** While the user adds and removes: what he has made of them. */
  draft: SportListSection[] | undefined;
  searchText: string;
  /** The cloud has not told them. */
  isUnread: boolean;
}

/** The sports that the watch offers first, in the user's order. The watch and the cloud have the same list. */
export class SportsListScreen extends ScreenModel<SportsListState> {
  private setting: WatchSetting<SportListSection[]> | undefined;
  private isSaving = false;

  constructor(
    private readonly navigation: ScreenNavigation<SportsListParams>,
    clock?: Clock,
  ) {
    super({ sections: undefined, draft: undefined, searchText: '', isUnread: false }, clock);
  }

  override onMount(): void {
    this.navigation.setParams({ editSport: () => void this.editOrSave(), cancelEdit: this.cancelEdit });
    guardChanges(
      this.navigation,
      () => this.state.draft !== undefined && this.state.draft !== this.state.sections,
      () => (this.state.draft ? this.cancelEdit() : this.navigation.pop()),
    );
    void this.load();
  }

  /** The user has dragged a sport to another place. */
  readonly reorder = async (sports: readonly SportListItem[]): Promise<void> => {
    const isSaved = await this.setting?.change((sections) => withCommonSports(sections, sports));
    if (isSaved) toastShort(Strings('set_success'));
  };

  readonly search = (searchText: string): void => this.setState({ searchText });

  readonly tapSport = (sport: SportListItem): void => {
    const { draft } = this.state;
    if (draft) this.setState({ draft: tapSport(draft, sport) });
  };

  private readonly cancelEdit = (): void => this.edit(undefined);

  private edit(draft: SportListSection[] | undefined): void {
    this.setState({ draft, searchText: '' });
    this.navigation.setParams({ isEdit: draft !== undefined });
  }

  private async editOrSave(): Promise<void> {
    const { draft, sections } = this.state;
    if (!sections) await this.load();
    else if (!draft) this.edit(sections);
    else await this.save();
  }

  private async save(): Promise<void> {
    if (this.isSaving) return;
    this.isSaving = true;
    let isSaved: boolean | undefined;
    let saved: SportListSection[] | undefined;
    // The user may go on while the watch is asked.
    do {
      saved = this.state.draft;
      const sports = commonSports(saved ?? []);
      isSaved = await this.setting?.change((sections) => withCommonSports(sections, sports));
    } while (isSaved && this.state.draft && this.state.draft !== saved);
    this.isSaving = false;
    if (!isSaved) return;
    toastShort(Strings('set_success'));
    this.edit(undefined);
  }

  /** Nothing can be changed before the user's own list is there: it would be overwritten. */
  readonly load = async (): Promise<void> => {
    const { mac, pid } = this.navigation.params;
    try {
      const question = new VmWatchFetchAccess()._onGetSportsListSequence;
      const { allSportList } = await callCloud(question, {}, (order = []) => withOwnSports(order));
      const known = allSportList.map(
        (section): SportListSection => ({
          ...section,
          data: [section.data[0].filter(({ key }) => isKnownToModel(key, pid))],
        }),
      );
      const value = withCommonSports(known, commonSports(known));
      let saved = value;
      this.setting = new WatchSetting({
        mac,
        value,
        show: (sections) => this.setState({ sections }),
        write: async (sections) => {
          await saveCommonSports(mac, commonSports(sections), commonSports(saved));
          saved = sections;
        },
        // The cloud's and the watch's.
        responseCount: 2,
        writeErrorKey: 'set_fail',
      });
      this.setState({ sections: value, isUnread: false });
      settleCommonSports(mac, commonSports(value)).catch(() => {});
    } catch (failure) {
      this.setState({ isUnread: true });
      showError(failure);
    }
  };
}
