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
  /** Undefined until the watch has responded. */
  worldClockList?: readonly WorldCity[];
  /** Current time. It's shown in the time zone of each city. */
  nowDate: Date;
  loading: boolean;
}

const MAX_CLOCKS = 20;

/** A clock on the watch. Cities that the app doesn't know aren't shown, but keep their position. */
type WatchClock = WorldCity | { id: string; city?: undefined };

/** Shows the world clocks of the watch. */
export class WorldClockScreen extends ScreenModel<WorldClockState> {
  readonly swipeGroup = new SwipeGroup(this.clock);
  private readonly watchList: WatchList<WatchClock>;

  constructor(private readonly navigation: ScreenNavigation<WorldClockParams>) {
    super({ nowDate: new Date(), loading: true });
    const { mac } = navigation.params;
    this.watchList = new WatchList({
      mac,
      readValue: async () =>
        parseList<string | number>(await Iot.devicesManager.getWorldClock(mac)).map(createClock),
      writeValue: (clocks) =>
        Iot.devicesManager.setWorldClock(
          mac,
          clocks.map(({ id }) => String(id)),
        ),
      getKey: ({ id }) => String(Number(id)),
      showValue: (clocks) =>
        this.setState({ worldClockList: clocks.filter((clock) => clock.city !== undefined) }),
    });
  }

  override onMount(): void {
    this.listenForTimeChanges();
    void this.readClocks();
  }

  readClocks = (): Promise<boolean> => runWithLoading(this, () => this.watchList.read());

  addClock = async (): Promise<void> => {
    this.swipeGroup.closeOpenRow();
    if (!this.watchList.value && !(await this.readClocks())) return;
    if (this.isUnmounted) return;
    if (isFull(this.watchList.value)) toastShort(Strings('world_clock_tips'));
    else {
      this.navigation.navigate('addWorldClockScreen', { addNewClockCallback: this._addNewClockCallback });
    }
  };

  onDelete = (city: WorldCity): void =>
    void runWithLoading(this, () => this.watchList.changeEntry(city, () => undefined));

  /** Adds a city, unless the watch already has it. */
  private readonly _addNewClockCallback = (city: WorldCity): void => {
    const addCity = (clocks: WatchClock[]) => {
      if (clocks.some(({ id }) => Number(id) === city.id)) return clocks;
      return isFull(clocks) ? Strings('world_clock_tips') : [...clocks, city];
    };
    void runWithLoading(this, () => this.watchList.change(addCity));
  };

  /** Updates the shown times each minute, and when the phone's own time changes. */
  private listenForTimeChanges(): void {
    const { getTimeChangeListener, cancelChangeListener } = Iot.appManager;
    this.listen('TimeChangeEvent', ({ value }) => {
      if (value === 'isChange') this.setState({ nowDate: new Date() });
    });
    getTimeChangeListener().catch(() => {});
    this.addCleanup(() => cancelChangeListener().catch(() => {}));
  }
}

const isFull = (clocks: readonly WatchClock[] = []) => clocks.length >= MAX_CLOCKS;

/** Returns a new object each time, because a watch may have the same city twice. */
function createClock(id: string | number): WatchClock {
  const city = worldClockDataList.find((worldCity) => worldCity.id === Number(id));
  return city ? { ...city } : { id: String(id) };
}
