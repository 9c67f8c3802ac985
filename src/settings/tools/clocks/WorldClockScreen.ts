import type { ScreenNavigation } from '../../../app/navigation/types';
import { SwipeRows } from '../../../app/widgets/SwipeRows';
import { whileWaiting } from '../../../app/widgets/whileWaiting';
import { WatchList } from '../../../device/WatchList';
import { Strings } from '../../../i18n/lookup';
import { announce } from '../../../platform/announce';
import { fromPlatformForm } from '../../../platform/native/conventions';
import { Iot } from '../../../platform/native/Iot';
import { ScreenModel } from '../../../platform/ScreenModel';
import { type WorldCity, worldClockDataList } from './worldClockDataList';

export interface WorldClockParams {
  mac: string;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    worldClockScreen: WorldClockParams;
  }
}

export interface WorldClockState {
  /** Undefined until the watch has told. */
  worldClockList?: readonly WorldCity[];
  /** The moment whose time is shown. */
  nowDate: Date;
  loading: boolean;
}

const MOST_CLOCKS = 20;

/** The cities whose time the watch shows. */
export class WorldClockScreen extends ScreenModel<WorldClockState> {
  readonly rows = new SwipeRows(this.clock);
  private readonly list: WatchList<WorldCity>;

  constructor(private readonly navigation: ScreenNavigation<WorldClockParams>) {
    super({ nowDate: new Date(), loading: true });
    const { mac } = navigation.params;
    this.list = new WatchList({
      mac,
      read: async () => citiesOf(fromPlatformForm(await Iot.devicesManager.getWorldClock(mac))),
      write: (cities) =>
        Iot.devicesManager.setWorldClock(
          mac,
          cities.map(({ id }) => String(id)),
        ),
      show: (worldClockList) => this.setState({ worldClockList }),
    });
  }

  override open(): void {
    this.followTime();
    void whileWaiting(this, () => this.list.read());
  }

  add = async (): Promise<void> => {
    this.rows.close();
    if (!this.list.value && !(await whileWaiting(this, () => this.list.read()))) return;
    if (this.isClosed) return;
    const { worldClockList = [] } = this.state;
    if (worldClockList.length >= MOST_CLOCKS) announce(Strings('world_clock_tips'));
    else {
      this.navigation.navigate('addWorldClockScreen', { addNewClockCallback: this._addNewClockCallback });
    }
  };

  onDelete = (index: number): void => this.change((cities) => cities.filter((_, place) => place !== index));

  private readonly _addNewClockCallback = (city: WorldCity): void => {
    if (!this.state.worldClockList?.includes(city)) this.change((cities) => [...cities, city]);
  };

  private change(edit: (cities: WorldCity[]) => WorldCity[]): void {
    void whileWaiting(this, () => this.list.change(edit));
  }

  /** The phone tells of each new minute, and of a change of its own time. */
  private followTime(): void {
    const { getTimeChangeListener, cancelChangeListener } = Iot.appManager;
    this.listen('TimeChangeEvent', ({ value }) => {
      if (value === 'isChange') this.setState({ nowDate: new Date() });
    });
    getTimeChangeListener().catch(() => {});
    this.untilClosed(() => cancelChangeListener().catch(() => {}));
  }
}

/** Cities that the watch knows and the app doesn't are left out. */
function citiesOf(ids: readonly (string | number)[]): WorldCity[] {
  return ids.flatMap((id) => worldClockDataList.filter((city) => city.id === Number(id)));
}
