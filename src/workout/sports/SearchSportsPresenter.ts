import type { SportListSection } from '../../device/sportCatalogue';
import { BasePresenter } from '../../platform/BaseView';
import { getCommonSports } from './commonSports';
import { saveCommonSports } from './saveCommonSports';

interface SearchSportsView {
  _onSetSportsSuccess(): void;
}

/** Saves the common sports that the user has changed on the search screen. */
export class SearchSportsPresenter extends BasePresenter {
  constructor(private readonly view: SearchSportsView) {
    super();
  }

  async _onUploadSportListSequence(sections: readonly SportListSection[], mac: string): Promise<void> {
    if (await saveCommonSports(mac, getCommonSports(sections))) this.view._onSetSportsSuccess();
  }
}
