/*
 * Turns a tap on the home tab into a navigation call or an action of the firmware notifier. Most
 * cards have an entry in a map, whose opener builds the params from the current state of the home
 * screen and navigates at once, even if data is still loading. In that case, a promise among the
 * params delivers the final values. The cycle card takes its own path, because it has to ask the
 * watch first and then chooses between two screens.
 */
import { toastShort } from '../app/widgets/toast';
import { ConnectDevicePresence } from '../device/ConnectDevicePresence';
import { Strings } from '../i18n/lookup';
import { DataCache } from '../platform/DataCache';
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { Iot } from '../platform/native/Iot';
import type { CardParams } from '../stats/cardParams';
import { HomeClickType } from './HomeClickType';
import type { HomeScreenBase } from './HomeScreenBase';
import type { HomeServices } from './HomeServices';
import type { HomeState } from './homeState';
import { type CardDataType, RecordType } from './records/cardDataTypes';

/** Returns the params that most card screens need: the login info, and the watch whose records the cards show. */
const getCommonParams = ({ loginInfo, getCardDataDeviceId }: HomeScreenBase) => ({
  loginInfo,
  connectedMac: getCardDataDeviceId,
});

type Navigation = HomeScreenBase['navigation'];
type Services = Pick<HomeServices, 'cardRecords' | 'cardQueries' | 'cycleCardSync' | 'firmwareNotifier'>;

/**
 * `Params` is inferred from `getParams`, so the compiler checks that `openScreen` passes on what
 * was built, together with the optional promise.
 */
interface CardScreenConfig<Params extends object> {
  /** Type of the data that the card shows. Set it if the screen opens at the newest record. */
  dataType?: CardDataType;
  /**
   * Called at the tap and, if the card is still loading, again afterwards. It must therefore read
   * the current state on each call and not keep earlier values.
   */
  getParams: (homeScreen: HomeScreenBase, services: Services) => Params;
  openScreen: (navigation: Navigation, params: Params & CardParams<Params>) => void;
}

type ScreenOpener = (homeScreen: HomeScreenBase, services: Services) => void;

/**
 * Returns a function that opens the screen of a card. If the card is still loading, `paramsPromise` gives the screen
 * its final params later.
 */
function createScreenOpener<Params extends object>({
  dataType,
  getParams,
  openScreen,
}: CardScreenConfig<Params>): ScreenOpener {
  // Without a `dataType`, only the watch has to be known. With one, its data must also have left
  // `loadingCardData`. For stress, a known watch isn't enough while `RecordType.stress` is still
  // in the set.
  const isLoaded = ({ cardWatchMac, loadingCardData }: HomeState) =>
    cardWatchMac !== undefined && !(dataType !== undefined && loadingCardData.has(dataType));
  return (homeScreen, services) => {
    const getCurrentParams = () => getParams(homeScreen, services);
    // This is `false` if everything is loaded, and spreading `false` below adds no property.
    // Otherwise, the screen opens with what is known now, for example `latestDate: undefined`, and
    // the promise later gives a complete new set of params, for example with `latestDate: 2`.
    const paramsPromise =
      !isLoaded(homeScreen.state) && homeScreen.waitForState(isLoaded).then(getCurrentParams);
    openScreen(homeScreen.navigation, { ...getCurrentParams(), ...(paramsPromise && { paramsPromise }) });
  };
}

/**
 * The cycle card and the two firmware actions have no entry here, since `_onHomeClick` handles
 * them itself.
 */
const screenOpeners = new Map<HomeClickType, ScreenOpener>([
  [
    HomeClickType.SportClickType,
    createScreenOpener({
      getParams: (homeScreen) => {
        // The history screen expects these tokens under other names: `jwtToken` as `userCode` and
        // `vmtoken` as `vmCode`. They are read from the cache at the tap.
        const { jwtToken, vmtoken } = DataCache.getInstance().autoLoginCache;
        // Uses the first entry of the list. An empty history gives `undefined`.
        const latestDate = homeScreen.state.exerciseHistoryData[0]?.start;
        return { ...getCommonParams(homeScreen), userCode: jwtToken, vmCode: vmtoken, latestDate };
      },
      openScreen: (navigation, params) => navigation.navigate('historyDataScreen', params),
    }),
  ],
  [
    HomeClickType.OxygenClickType,
    createScreenOpener({
      dataType: RecordType.bloodOxygen,
      getParams: (homeScreen) => ({
        ...getCommonParams(homeScreen),
        latestDate: homeScreen.state.lastBloodOxygenData.time,
      }),
      openScreen: (navigation, params) => navigation.navigate('statisticBloodOxygen', params),
    }),
  ],
  [
    HomeClickType.StressClickType,
    createScreenOpener({
      dataType: RecordType.stress,
      getParams: (homeScreen) => ({
        ...getCommonParams(homeScreen),
        latestDate: homeScreen.state.lastStressData.time,
      }),
      openScreen: (navigation, params) => navigation.navigate('statisticsStressScreen', params),
    }),
  ],
  [
    HomeClickType.HeartRateClickType,
    createScreenOpener({
      dataType: RecordType.heartRate,
      getParams: (homeScreen) => ({
        ...getCommonParams(homeScreen),
        latestDate: homeScreen.state.lastTimeHeartRateData.time,
      }),
      openScreen: (navigation, params) => navigation.navigate('statisHeartRateScreen', params),
    }),
  ],
  [
    HomeClickType.SleepClickType,
    createScreenOpener({
      dataType: RecordType.sleep,
      // Sleep has no `time` like the other records. The middle of the night tells which night to
      // open.
      getParams: (homeScreen) => {
        const { sleepQualityData, pid } = homeScreen.state;
        return { ...getCommonParams(homeScreen), latestDate: sleepQualityData.middleOfNight, pid };
      },
      openScreen: (navigation, params) => navigation.navigate('statisticsSleepScreen', params),
    }),
  ],
  [
    HomeClickType.VitalityScoreClickType,
    createScreenOpener({
      // `getCardDataDeviceId` is read as a property here, not called. This screen gets no login
      // info, and its vitality data comes from the card records instead of the home screen's
      // state.
      getParams: ({ getCardDataDeviceId: connectedMac, state }, { cardRecords }) => {
        const { todayVitalityProps } = cardRecords;
        return { connectedMac, pid: state.pid, todayVitalityProps };
      },
      openScreen: (navigation, params) => navigation.navigate('vitalityScoreScreen', params),
    }),
  ],
  [
    HomeClickType.TrainLoadClickType,
    createScreenOpener({
      getParams: ({ getCardDataDeviceId: connectedMac, state }) => ({ connectedMac, pid: state.pid }),
      openScreen: (navigation, params) => navigation.navigate('trainingLoadScreen', params),
    }),
  ],
  [
    HomeClickType.TodayTargetClickType,
    createScreenOpener({
      // The goals load separately from the watch, so they have a promise of their own. The screen
      // can show `targetData` right away and replace it when `goalsPromise` resolves. With loaded
      // goals there is nothing to wait for, and the promise is left undefined.
      getParams: (homeScreen) => ({
        mac: homeScreen.getCardDataDeviceId,
        targetData: homeScreen.state.todayTargetValue,
        goalsPromise: homeScreen.state.areGoalsLoaded
          ? undefined
          : homeScreen.waitForState((state) => state.areGoalsLoaded).then((state) => state.todayTargetValue),
      }),
      openScreen: (navigation, params) => navigation.navigate('todayTargetStatisticScreen', params),
    }),
  ],
]);

/** Gives the cloud time to store the user's changes before the card is reloaded. */
const CYCLE_RELOAD_DELAY_MS = 1000;

/** Opens the right screen when the user taps something on the home tab. */
export class HomeClickHandler {
  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Services,
  ) {}

  /** Handles a tap on a card or on the firmware notice. */
  _onHomeClick(clickType: HomeClickType): void {
    const { homeScreen, services } = this;
    // A type without an entry does nothing here and is left to the checks below.
    screenOpeners.get(clickType)?.(homeScreen, services);
    if (clickType === HomeClickType.CycleClickType) void this._toCyclesStatisticScreen();
    if (clickType === HomeClickType.OtaPuchClickType) services.firmwareNotifier._onPushToOtaScreen();
    if (clickType === HomeClickType.OtaCloseClickType) services.firmwareNotifier._onCloseOtaView();
  }

  /**
   * Opens the cycle calendar, or its setup before the first use. The settings are stored on the watch, so it must be
   * connected.
   */
  private async _toCyclesStatisticScreen(): Promise<void> {
    const { homeScreen } = this;
    // These values are taken before the connection check, so the opened screen gets the login and
    // watch from the time of the tap.
    const { loginInfo, userInfo, getCardDataDeviceId: cardWatchMac, navigation } = homeScreen;
    // A failed check counts as not connected, so the user sees the hint instead of nothing
    // happening.
    const isConnected = await Iot.devicesManager.isDeviceConnect(cardWatchMac).catch(() => false);
    if (!isConnected || !loginInfo) return toastShort(Strings('connect_device_tip'));
    // Read after the check, and used to decide about the setup. The calendar itself gets
    // `cardWatchMac`, the watch whose records the cards show.
    const mac = ConnectDevicePresence.getInstance().currentMac;
    if (!this.services.cycleCardSync.isFirstUseFemaleHealth(mac)) {
      return navigation.navigate('femaleHealthScreen', {
        loginInfo,
        connectedMac: cardWatchMac,
        userInfo,
        cycleCallback: this._cycleCallback,
        isFirstUse: false,
      });
    }
    navigation.navigate('cycleSettingScreen', {
      loginInfo,
      userInfo,
      mac,
      recentDate: new DateTimeChangeTool()._onGetCUrrentDate(),
      period: 5,
      cycle: 28,
      isPredictionSwitchOpen: false,
      // Keeps the MAC address that was checked above. The setup is recorded for that watch even if
      // `currentMac` changes while the screen is open.
      onCycleConfigChange: () => this._onCycleConfigChangeCallback(mac),
      isFirstUse: true,
    });
  }

  /** Called when the watch has stored its first cycle settings. */
  private _onCycleConfigChangeCallback(mac: string): void {
    this.services.cycleCardSync.onCycleSetUp(mac);
  }

  /** Reloads the cycle card. Called when the calendar is closed. */
  private readonly _cycleCallback = () => {
    // An arrow function, because it's passed on as a bare callback and still needs `this`. Only
    // the cycle card is refreshed, and the delay starts when the callback is called.
    this.homeScreen.runAfter(CYCLE_RELOAD_DELAY_MS, () => this.services.cardQueries.refreshCards(['cycle']));
  };
}
