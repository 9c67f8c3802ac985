import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import type { SportListItem, SportListSection } from '../../device/sportCatalogue';
import { BaseView } from '../../platform/BaseView';
import { getCommonSports, withCommonSports } from './commonSports';
import { SearchSportsPresenter } from './SearchSportsPresenter';
import { toggleSport } from './toggleSport';

export interface SportsListSearchParams {
  /** The common sports, followed by all sports grouped by category. */
  sectionDataList: SportListSection[];
  /** Called with the changed sections after they were saved. */
  onUpdateSportsListFun?: (sections: SportListSection[]) => void;
  mac: string;
  loginInfo: LoginInfo;
  /** Saves the selection. Set by the screen for the button in its header. It has nothing to do with contacts. */
  setContacts?: () => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    sportsListSearchScreen: SportsListSearchParams;
  }
}

interface SportsListSearchState {
  sections: SportListSection[];
  searchText: string;
}

/** Lets the user search for sports and add them to the common ones. */
export class SportsListSearchScreen extends BaseView<SportsListSearchState, SearchSportsPresenter> {
  constructor(private readonly navigation: ScreenNavigation<SportsListSearchParams>) {
    const { sectionDataList } = navigation.params;
    super({ sections: withCommonSports(sectionDataList, getCommonSports(sectionDataList)), searchText: '' });
  }

  protected override initPresenter(): SearchSportsPresenter {
    return new SearchSportsPresenter(this);
  }

  override onMount(): void {
    this.navigation.setParams({ setContacts: this.saveSports });
  }

  readonly search = (searchText: string): void => this.setState({ searchText });

  readonly toggleSport = (sport: SportListItem): void =>
    this.setState({ sections: toggleSport(this.state.sections, sport) });

  /** Called by the presenter after the sports were saved. */
  _onSetSportsSuccess(): void {
    this.navigation.params.onUpdateSportsListFun?.(this.state.sections);
    this.navigation.pop();
  }

  private readonly saveSports = (): void => {
    void this._onGetPresenter()._onUploadSportListSequence(this.state.sections, this.navigation.params.mac);
  };
}
