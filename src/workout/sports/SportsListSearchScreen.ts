import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import type { SportListItem, SportListSection } from '../../device/sportCatalogue';
import { BaseView } from '../../platform/BaseView';
import { getCommonSports, withCommonSports } from './commonSports';
import { SearchSportsPresenter } from './SearchSportsPresenter';
import { toggleSport } from './toggleSport';

export interface SportsListSearchParams {
  /** The common sports, followed by all sports in their sections. */
  sectionDataList: SportListSection[];
  /** Gets the sections as they are once they have been saved. */
  onUpdateSportsListFun?: (sections: SportListSection[]) => void;
  mac: string;
  loginInfo: LoginInfo;
  /** For the header: saves the choice. */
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

/** Finds sports by their names, for whoever wants to add them to the common ones. */
export class SportsListSearchScreen extends BaseView<SportsListSearchState, SearchSportsPresenter> {
  constructor(private readonly navigation: ScreenNavigation<SportsListSearchParams>) {
    const { sectionDataList } = navigation.params;
    super({ sections: withCommonSports(sectionDataList, getCommonSports(sectionDataList)), searchText: '' });
  }

  protected override initPresenter(): SearchSportsPresenter {
    return new SearchSportsPresenter(this);
  }

  override onMount(): void {
    this.navigation.setParams({ setContacts: this.save });
  }

  readonly search = (searchText: string): void => this.setState({ searchText });

  readonly toggle = (sport: SportListItem): void =>
    this.setState({ sections: toggleSport(this.state.sections, sport) });

  _onSetSportsSuccess(): void {
    this.navigation.params.onUpdateSportsListFun?.(this.state.sections);
    this.navigation.pop();
  }

  private readonly save = (): void => {
    const { sectionDataList, mac } = this.navigation.params;
    void this._onGetPresenter()._onUploadSportListSequence(() => this.state.sections, sectionDataList, mac);
  };
}
