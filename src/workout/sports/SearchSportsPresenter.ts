import { toastShort } from '../../app/widgets/toast';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import type { SportListSection } from '../../device/sportCatalogue';
import { Strings } from '../../i18n/lookup';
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
    if (!(await checkWatchConnection(mac))) return;
    try {
      await saveCommonSports(mac, getCommonSports(sections));
      this.view._onSetSportsSuccess();
      toastShort(Strings('set_success'));
    } catch {
      toastShort(Strings('set_fail'));
    }
  }
}
