import type { ScreenNavigation } from '../../../app/navigation/types';
import { runWithLoading } from '../../../app/widgets/runWithLoading';
import { SwipeGroup } from '../../../app/widgets/SwipeGroup';
import { toastShort } from '../../../app/widgets/toast';
import { parseList, WatchList } from '../../../device/WatchList';
import { Strings } from '../../../i18n/lookup';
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

const MAX_CLOCKS = 20;

/** The watch may know cities that the app doesn't: they keep their places, unseen. */
type WatchClock = WorldCity | { id: string; city?: undefined };

/** The cities whose time the watch shows. */
export class WorldClockScreen extends ScreenModel<WorldClockState> {
  readonly swipeGroup = new SwipeGroup(this.clock);
  private readonly list: WatchList<WatchClock>;

  constructor(private readonly navigation: ScreenNavigation<WorldClockParams>) {
    super({ nowDate: new Date(), loading: true });
    const { mac } = navigation.params;
    this.list = new WatchList({
      mac,
      readValue: async () =>
        parseList<string | number>(await Iot.devicesManager.getWorldClock(mac)).map(createClock),
      writeValue: (clocks) =>
        Iot.devicesManager.setWorldClock(
          mac,
          clocks.map(({ id }) => String(id)),
        ),
      getId: ({ id }) => Number(id),
      showValue: (clocks) =>
        this.setState({ worldClockList: clocks.filter((clock) => clock.city !== undefined) }),
    });
  }

  override onMount(): void {
    this.updateOnTimeChange();
    void this.readClocks();
  }

  readClocks = (): Promise<boolean> => runWithLoading(this, () => this.list.read());

  addClock = async (): Promise<void> => {
    this.swipeGroup.closeOpenRow();
    if (!this.list.value && !(await this.readClocks())) return;
    if (this.isUnmounted) return;
    if (isFull(this.list.value)) toastShort(Strings('world_clock_tips'));
    else {
      this.navigation.navigate('addWorldClockScreen', { addNewClockCallback: this._addNewClockCallback });
    }
  };

  onDelete = (city: WorldCity): void => {
    const entry = this.list.createEntry(city);
    void runWithLoading(this, () => this.list.changeEntry(entry, () => undefined));
  };

  private readonly _addNewClockCallback = (city: WorldCity): void => {
    const addCity = (clocks: WatchClock[]) => {
      if (clocks.some(({ id }) => Number(id) === city.id)) return clocks;
      return isFull(clocks) ? Strings('world_clock_tips') : [...clocks, city];
    };
    void runWithLoading(this, () => this.list.change(addCity));
  };

  /** The phone tells of each new minute, and of a change of its own time. */
  private updateOnTimeChange(): void {
    const { getTimeChangeListener, cancelChangeListener } = Iot.appManager;
    this.listen('TimeChangeEvent', ({ value }) => {
      if (value === 'isChange') this.setState({ nowDate: new Date() });
    });
    getTimeChangeListener().catch(() => {});
    this.addCleanup(() => cancelChangeListener().catch(() => {}));
  }
}

const isFull = (clocks: readonly WatchClock[] = []) => clocks.length >= MAX_CLOCKS;

/** A copy, since a watch may have a city twice. */
function createClock(id: string | number): WatchClock {
  const city = worldClockDataList.find((worldCity) => worldCity.id === Number(id));
  return city ? { ...city } : { id: String(id) };
}
