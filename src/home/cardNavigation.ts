import { toastShort } from '../app/widgets/toast';
import { ConnectDevicePresence } from '../device/ConnectDevicePresence';
import { Strings } from '../i18n/lookup';
import { DataCache } from '../platform/DataCache';
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { Iot } from '../platform/native/Iot';
import { HomeClickType } from './HomeClickType';
import type { HomeCore } from './HomeCore';
import type { HomeParts } from './HomeParts';

type Open = (home: HomeCore, card: CardInput, parts: Pick<HomeParts, 'cards'>) => void;

/** What every page behind a card gets: the login record, and the watch whose records the cards show. */
const cardInput = ({ loginInfo, getCardDataDeviceId }: HomeCore) => ({
  loginInfo,
  connectedMac: getCardDataDeviceId,
});

type CardInput = ReturnType<typeof cardInput>;

const pages = new Map<HomeClickType, Open>([
  [
    HomeClickType.SportClickType,
    ({ navigation, state }, card) => {
      const { jwtToken, vmtoken } = DataCache.getInstance().autoLoginCache;
      const latestDate = state.lastTimeStampSport;
      navigation.navigate('historyDataScreen', { ...card, userCode: jwtToken, vmCode: vmtoken, latestDate });
    },
  ],
  [
    HomeClickType.OxygenClickType,
    ({ navigation, state }, card) =>
      navigation.navigate('statisticBloodOxygen', { ...card, latestDate: state.lastTimeStampOxygen }),
  ],
  [
    HomeClickType.StressClickType,
    ({ navigation, state }, card) =>
      navigation.navigate('statisticsStressScreen', { ...card, latestDate: state.lastTimeStampStress }),
  ],
  [
    HomeClickType.HeartRateClickType,
    ({ navigation, state }, card) =>
      navigation.navigate('statisHeartRateScreen', { ...card, latestDate: state.lastTimeStampHeart }),
  ],
  [
    HomeClickType.SleepClickType,
    ({ navigation, state }, card) => {
      const { lastTimeStampSleep: latestDate, pid } = state;
      navigation.navigate('statisticsSleepScreen', { ...card, latestDate, pid });
    },
  ],
  [
    HomeClickType.VitalityScoreClickType,
    ({ navigation, state }, { connectedMac }, { cards }) => {
      const { todayVitalityProps } = cards;
      navigation.navigate('vitalityScoreScreen', { connectedMac, pid: state.pid, todayVitalityProps });
    },
  ],
  [
    HomeClickType.TrainLoadClickType,
    ({ navigation, state }, { connectedMac }) =>
      navigation.navigate('trainingLoadScreen', { connectedMac, pid: state.pid }),
  ],
  [
    HomeClickType.TodayTargetClickType,
    ({ navigation, state, getCardDataDeviceId: mac }) =>
      navigation.navigate('todayTargetStatisticScreen', { mac, targetData: state.todayTargetValue }),
  ],
]);

/** Until the cloud has what the user changed on the cycle pages. */
const CYCLE_RELOAD_DELAY = 1000;

/** Opens what is tapped on the home tab. */
export class CardNavigation {
  constructor(
    private readonly home: HomeCore,
    private readonly parts: Pick<HomeParts, 'cards' | 'queries' | 'upkeep' | 'firmware'>,
  ) {}

  _onHomeClick(clickType: HomeClickType): void {
    const { home, parts } = this;
    pages.get(clickType)?.(home, cardInput(home), parts);
    if (clickType === HomeClickType.CycleClickType) void this._toCyclesStatisticScreen();
    if (clickType === HomeClickType.OtaPuchClickType) parts.firmware._onPushToOtaScreen();
    if (clickType === HomeClickType.OtaCloseClickType) parts.firmware._onCloseOtaView();
  }

  /** The cycle settings live on the watch, so it must be connected. */
  private async _toCyclesStatisticScreen(): Promise<void> {
    const { home } = this;
    const { loginInfo, userInfo, getCardDataDeviceId, navigation } = home;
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
    const mac = ConnectDevicePresence.getInstance().currentMac;
    navigation.navigate('cycleSettingScreen', {
      loginInfo,
      userInfo,
      mac,
      recentDate: new DateTimeChangeTool()._onGetCUrrentDate(),
      period: 5,
      cycle: 28,
      isPredictionSwitchOpen: false,
      onCycleConfigChange: () => this._onCycleConfigChangeCallback(mac),
      isFirstUse: true,
    });
  }

  /** The watch has got its first cycle settings. */
  private _onCycleConfigChangeCallback(mac: string): void {
    this.parts.upkeep.isFirstUseFemaleHealth = false;
    this.parts.upkeep.followCycle(mac);
  }

  private readonly _cycleCallback = () => {
    this.home.after(CYCLE_RELOAD_DELAY, () => this.parts.queries._onGetFemaleHealthData());
  };
}
