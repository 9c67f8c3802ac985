import type { ScreenNavigation } from '../../../app/navigation/types';
import { TouchFilter } from '../../../app/widgets/TouchFilter';
import { toastShort } from '../../../app/widgets/toast';
import { Strings } from '../../../i18n/lookup';
import { ConsoleLog } from '../../../platform/ConsoleLog';
import { ScreenModel } from '../../../platform/ScreenModel';
import { type WorldCity, worldClockDataList } from './worldClockDataList';

export interface AddWorldClockParams {
  addNewClockCallback?: (city: WorldCity) => void;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    addWorldClockScreen: AddWorldClockParams;
  }
}

export interface AddWorldClockState {
  searchText: string;
  searchRecords: readonly WorldCity[];
}

/** Lets the user search for a city and add its time to the watch. */
export class AddWorldClockScreen extends ScreenModel<AddWorldClockState> {
  constructor(private readonly navigation: ScreenNavigation<AddWorldClockParams>) {
    super({ searchText: '', searchRecords: worldClockDataList });
  }

  /** Shows only the cities whose name or country contains the text. Ignores case, accents and outer spaces. */
  _onStartSearch = (searchText: string): void => {
    const searchTerm = normalizeForSearch(searchText.trim());
    const searchRecords = worldClockDataList.filter(({ country, city }) =>
      [country, city].some((name) => normalizeForSearch(Strings(name)).includes(searchTerm)),
    );
    this.setState({ searchText, searchRecords });
  };

  /** Returns a city to the previous screen and closes this one. */
  _onWorldClockItem = (city: WorldCity): void => {
    if (!TouchFilter.filter()) {
      ConsoleLog._onConsoleLog('AddWorldClockScreen', 'ignored a tap that was too fast');
      toastShort(Strings('click_too_fast'), { position: 'top' });
      return;
    }
    this.navigation.pop();
    this.navigation.params.addNewClockCallback?.(city);
  };
}

/** Returns the text in lower case and without accents. Keeps vowel signs, for example in Hindi and Thai. */
const normalizeForSearch = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .normalize('NFC');
