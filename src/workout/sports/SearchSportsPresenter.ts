import { toastShort } from '../../app/widgets/toast';
import { isWatchThere } from '../../device/isWatchThere';
import type { SportListSection } from '../../device/sportCatalogue';
import { Strings } from '../../i18n/lookup';
import { BasePresenter } from '../../platform/BaseView';
import { saveCommonSports } from './saveCommonSports';
import { commonSports } from './sportSelection';

interface SearchSportsView {
  _onSetSportsSuccess(): void;
}

/** Writes the common sports that the user has put together in a search. */
export class SearchSportsPresenter extends BasePresenter {
  private isSaving = false;

  constructor(private readonly view: SearchSportsView) {
    super();
  }

  /** `before` are the sections as the watch and the cloud still have them. */
  async _onUploadSportListSequence(
    sections: readonly SportListSection[],
    before: readonly SportListSection[],
    mac: string,
  ): Promise<void> {
    if (this.isSaving) return;
    this.isSaving = true;
    try {
      if (!(await isWatchThere(mac))) return;
      await saveCommonSports(mac, commonSports(sections), commonSports(before));
      this.view._onSetSportsSuccess();
      toastShort(Strings('set_success'));
    } catch {
      toastShort(Strings('set_fail'));
    } finally {
      this.isSaving = false;
    }
  }
}
