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
  private isSaving = false;

  constructor(private readonly view: SearchSportsView) {
    super();
  }

  /**
   * `getSections` returns the user's current sections. `storedSections` are those that the watch and the cloud have.
   */
  async _onUploadSportListSequence(
    getSections: () => readonly SportListSection[],
    storedSections: readonly SportListSection[],
    mac: string,
  ): Promise<void> {
    if (this.isSaving) return;
    this.isSaving = true;
    try {
      if (!(await checkWatchConnection(mac))) return;
      let savedSections = storedSections;
      // Repeat this if the user has made changes while the previous ones were being saved.
      while (savedSections !== getSections()) {
        const sections = getSections();
        await saveCommonSports(mac, getCommonSports(sections), getCommonSports(savedSections));
        savedSections = sections;
      }
      this.view._onSetSportsSuccess();
      toastShort(Strings('set_success'));
    } catch {
      toastShort(Strings('set_fail'));
    } finally {
      this.isSaving = false;
    }
  }
}
