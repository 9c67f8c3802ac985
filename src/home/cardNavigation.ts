/*
 * Turns a tap on the home tab into the page or action behind it. Entries of the `pages` map pair a
 * reader of home state with a navigate call, and `page` joins the two into a function that opens
 * the page at once with what is known, plus a promise for values still to come. `_onHomeClick`
 * looks the tap up there and handles the cycle card and the firmware notice separately. The cycle
 * path first checks the watch connection, then chooses between the settings page and the health
 * page.
 */
import { toastShort } from '../app/widgets/toast';
import { ConnectDevicePresence } from '../device/ConnectDevicePresence';
import { Strings } from '../i18n/lookup';
import { DataCache } from '../platform/DataCache';
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { Iot } from '../platform/native/Iot';
import type { FromCard } from '../stats/fromCard';
import { HomeClickType } from './HomeClickType';
import type { HomeCore } from './HomeCore';
import type { HomeParts } from './HomeParts';
import { CardFunction, type HomeList } from './records/cardFunctions';

/** What every page behind a card gets: the login record, and the watch whose records the cards show. */
const cardInput = ({ loginInfo, getCardDataDeviceId }: HomeCore) => ({
  loginInfo,
  connectedMac: getCardDataDeviceId,
});

type Navigation = HomeCore['navigation'];
type Parts = Pick<HomeParts, 'cards' | 'queries' | 'upkeep' | 'firmware'>;

/**
 * `Params` ties the two functions together: `open` must accept what `params` returns, plus what
 * `FromCard` adds for a page opened from a card.
 */
interface CardPage<Params extends object> {
  /** The list that its card shows, where the page opens on the newest record of that. */
  list?: HomeList;
  /**
   * May run twice for one tap, once immediately and again after the awaited answer, so it has to
   * read current values and change nothing.
   */
  params: (home: HomeCore, parts: Parts) => Params;
  open: (navigation: Navigation, params: Params & FromCard<Params>) => void;
}

type Open = (home: HomeCore, parts: Parts) => void;

/** A card that still waits for the cloud tells its page later what the page is to show. */
function page<Params extends object>({ list, params, open }: CardPage<Params>): Open {
  return (home, parts) => {
    const read = () => params(home, parts);
    const { queries } = parts;
    // Without a `cardWatch` the page has to wait, whatever its list. A page with a list also waits
    // while the query for that list is pending.
    const isAwaited = home.state.cardWatch === undefined || (list !== undefined && queries.isAwaited(list));
    // `read` runs again after the answer, so the promise delivers the state of that moment and not
    // of the tap. If nothing is awaited, this is `false`, and spreading `false` below adds no
    // `paramsPromise` key.
    const paramsPromise = isAwaited && queries.whenAnswered(list).then(read);
    open(home.navigation, { ...read(), ...(paramsPromise && { paramsPromise }) });
  };
}

/**
 * Click types without an entry here, such as the cycle card, are handled in `_onHomeClick`.
 */
const pages = new Map<HomeClickType, Open>([
  [
    HomeClickType.SportClickType,
    page({
      params: (home) => {
        const { jwtToken, vmtoken } = DataCache.getInstance().autoLoginCache;
        // An empty history gives `undefined` here. This page names no `list`, so it waits for the
        // card watch but not for the workouts.
        const latestDate = home.state.exerciseHistoryData[0]?.start;
        return { ...cardInput(home), userCode: jwtToken, vmCode: vmtoken, latestDate };
      },
      open: (navigation, params) => navigation.navigate('historyDataScreen', params),
    }),
  ],
  [
    HomeClickType.OxygenClickType,
    page({
      list: CardFunction.bloodOxygen,
      params: (home) => ({ ...cardInput(home), latestDate: home.state.lastBloodOxygenData.time }),
      open: (navigation, params) => navigation.navigate('statisticBloodOxygen', params),
    }),
  ],
  [
    HomeClickType.StressClickType,
    page({
      list: CardFunction.stress,
      params: (home) => ({ ...cardInput(home), latestDate: home.state.lastStressData.time }),
      open: (navigation, params) => navigation.navigate('statisticsStressScreen', params),
    }),
  ],
  [
    HomeClickType.HeartRateClickType,
    page({
      list: CardFunction.heartRate,
      params: (home) => ({ ...cardInput(home), latestDate: home.state.lastTimeHeartRateData.time }),
      open: (navigation, params) => navigation.navigate('statisHeartRateScreen', params),
    }),
  ],
  [
    HomeClickType.SleepClickType,
    page({
      list: CardFunction.sleep,
      params: (home) => {
        const { sleepQualityData, pid } = home.state;
        return { ...cardInput(home), latestDate: sleepQualityData.day, pid };
      },
      open: (navigation, params) => navigation.navigate('statisticsSleepScreen', params),
    }),
  ],
  [
    HomeClickType.VitalityScoreClickType,
    page({
      params: ({ getCardDataDeviceId: connectedMac, state }, { cards }) => {
        const { todayVitalityProps } = cards;
        return { connectedMac, pid: state.pid, todayVitalityProps };
      },
      open: (navigation, params) => navigation.navigate('vitalityScoreScreen', params),
    }),
  ],
  [
    HomeClickType.TrainLoadClickType,
    page({
      params: ({ getCardDataDeviceId: connectedMac, state }) => ({ connectedMac, pid: state.pid }),
      open: (navigation, params) => navigation.navigate('trainingLoadScreen', params),
    }),
  ],
  [
    HomeClickType.TodayTargetClickType,
    page({
      // While the goals are unknown, the page gets the current `targetData` together with a
      // promise of the value to replace it. Once they are known, the promise is left out.
      params: (home) => ({
        mac: home.getCardDataDeviceId,
        targetData: home.state.todayTargetValue,
        whenGoalsKnown: home.state.areGoalsKnown
          ? undefined
          : home.when((state) => state.areGoalsKnown).then((state) => state.todayTargetValue),
      }),
      open: (navigation, params) => navigation.navigate('todayTargetStatisticScreen', params),
    }),
  ],
]);

/** Until the cloud has what the user changed on the cycle pages. */
const CYCLE_RELOAD_DELAY = 1000;

/** Opens what is tapped on the home tab. */
export class CardNavigation {
  constructor(
    private readonly home: HomeCore,
    private readonly parts: Parts,
  ) {}

  _onHomeClick(clickType: HomeClickType): void {
    const { home, parts } = this;
    // A click type missing from the map yields `undefined`, and the optional call then does
    // nothing.
    pages.get(clickType)?.(home, parts);
    if (clickType === HomeClickType.CycleClickType) void this._toCyclesStatisticScreen();
    if (clickType === HomeClickType.OtaPuchClickType) parts.firmware._onPushToOtaScreen();
    if (clickType === HomeClickType.OtaCloseClickType) parts.firmware._onCloseOtaView();
  }

  /** The cycle settings live on the watch, so it must be connected. */
  private async _toCyclesStatisticScreen(): Promise<void> {
    // These values are read before the connection check is awaited, so the page is opened for the
    // watch and login of the moment of the tap.
    const { home } = this;
    const { loginInfo, userInfo, getCardDataDeviceId, navigation } = home;
    // A check that fails counts as not connected, so the user sees the hint and the tap causes no
    // unhandled rejection here.
    const isConnected = await Iot.devicesManager.isDeviceConnect(getCardDataDeviceId).catch(() => false);
    if (!isConnected || !loginInfo) return toastShort(Strings('connect_device_tip'));
    if (!this.parts.upkeep.isFirstUseFemaleHealth) {
      return navigation.navigate('femaleHealthScreen', {
        loginInfo,
        connectedMac: getCardDataDeviceId,
        userInfo,
        cycleCallback: this._cycleCallback,
        isFirstUse: false,
      });
    }
    // Read once and shared by the page and its callback, so the watch that gets followed is the
    // one the settings page was opened for, even if the current watch changes meanwhile.
    const mac = ConnectDevicePresence.getInstance().currentMac;
    navigation.navigate('cycleSettingScreen', {
      loginInfo,
      userInfo,
      mac,
      recentDate: new DateTimeChangeTool()._onGetCUrrentDate(),
      period: 5,
      cycle: 28,
      isPredictionSwitchOpen: false,
      // Wrapped in an arrow function to keep `this` and to pass on the captured `mac`.
      onCycleConfigChange: () => this._onCycleConfigChangeCallback(mac),
      isFirstUse: true,
    });
  }

  /** The watch has got its first cycle settings. */
  private _onCycleConfigChangeCallback(mac: string): void {
    // With the flag cleared, the next tap on the cycle card opens `femaleHealthScreen` instead of
    // the settings.
    this.parts.upkeep.isFirstUseFemaleHealth = false;
    this.parts.upkeep.followCycle(mac);
  }

  /**
   * An arrow function field, because it is handed to another screen and would lose `this` as a
   * plain method.
   */
  private readonly _cycleCallback = () => {
    this.home.runAfter(CYCLE_RELOAD_DELAY, () => this.parts.queries.refresh(['cycle']));
  };
}
