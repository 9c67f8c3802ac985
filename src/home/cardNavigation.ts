import { toastShort } from '../app/widgets/toast';
import { ConnectDevicePresence } from '../device/ConnectDevicePresence';
import { Strings } from '../i18n/lookup';
import { DataCache } from '../platform/DataCache';
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { Iot } from '../platform/native/Iot';
import { HomeClickType } from './HomeClickType';
import type { HomeCore } from './HomeCore';
import type { HomeParts } from './HomeParts';

interface Page {
  route: string;
  params(home: HomeCore, parts: Pick<HomeParts, 'records'>): object;
}

/** The pages behind the cards. Each also gets the login record and the watch whose records the cards show. */
const pages = new Map<HomeClickType, Page>([
  [
    HomeClickType.SportClickType,
    {
      route: 'historyDataScreen',
      params: ({ state }) => {
        const { jwtToken, vmtoken } = DataCache.getInstance().autoLoginCache;
        return { userCode: jwtToken, vmCode: vmtoken, latestDate: state.lastTimeStampSport };
      },
    },
  ],
  [
    HomeClickType.OxygenClickType,
    { route: 'statisticBloodOxygen', params: ({ state }) => ({ latestDate: state.lastTimeStampOxygen }) },
  ],
  [
    HomeClickType.StressClickType,
    { route: 'statisticsStressScreen', params: ({ state }) => ({ latestDate: state.lastTimeStampStress }) },
  ],
  [
    HomeClickType.HeartRateClickType,
    { route: 'statisHeartRateScreen', params: ({ state }) => ({ latestDate: state.lastTimeStampHeart }) },
  ],
  [
    HomeClickType.SleepClickType,
    {
      route: 'statisticsSleepScreen',
      params: ({ userInfo, state }) => ({ userInfo, latestDate: state.lastTimeStampSleep, pid: state.pid }),
    },
  ],
  [
    HomeClickType.VitalityScoreClickType,
    {
      route: 'vitalityScoreScreen',
      params: ({ userInfo, state }, { records }) => ({
        userInfo,
        latestDate: state.lastTimeStampVitality,
        pid: state.pid,
        todayVitalityProps: records.todayVitalityProps,
      }),
    },
  ],
  [
    HomeClickType.TrainLoadClickType,
    {
      route: 'trainingLoadScreen',
      params: ({ userInfo, state }) => ({ userInfo, latestDate: state.lastTimeStampSport, pid: state.pid }),
    },
  ],
  [
    HomeClickType.TodayTargetClickType,
    {
      route: 'todayTargetStatisticScreen',
      params: ({ userInfo, state, getCardDataDeviceId }) => ({
        userInfo,
        mac: getCardDataDeviceId,
        latestDate: state.lastTimeStampSleep,
        targetData: state.todayTargetValue,
      }),
    },
  ],
]);

/** Until the cloud has what the user changed on the cycle pages. */
const CYCLE_RELOAD_DELAY = 1000;

/** Opens what is tapped on the home tab. */
export class CardNavigation {
  constructor(
    private readonly home: HomeCore,
    private readonly parts: Pick<HomeParts, 'records' | 'queries' | 'upkeep' | 'firmware'>,
  ) {}

  _onHomeClick(clickType: HomeClickType): void {
    const { home, parts } = this;
    const page = pages.get(clickType);
    if (page) this.open(page.route, page.params(home, parts));
    if (clickType === HomeClickType.CycleClickType) void this._toCyclesStatisticScreen();
    if (clickType === HomeClickType.OtaPuchClickType) parts.firmware._onPushToOtaScreen();
    if (clickType === HomeClickType.OtaCloseClickType) parts.firmware._onCloseOtaView();
  }

  /** The cycle settings live on the watch, so it must be connected. */
  private async _toCyclesStatisticScreen(): Promise<void> {
    const { userInfo, getCardDataDeviceId } = this.home;
    const isConnected = await Iot.devicesManager.isDeviceConnect(getCardDataDeviceId).catch(() => false);
    if (!isConnected) return toastShort(Strings('connect_device_tip'));
    if (!this.parts.upkeep.isFirstUseFemaleHealth) {
      return this.open('femaleHealthScreen', {
        userInfo,
        cycleCallback: this._cycleCallback,
        isFirstUse: false,
      });
    }
    this.open('cycleSettingScreen', {
      userInfo,
      mac: ConnectDevicePresence.getInstance().currentMac,
      recentDate: new DateTimeChangeTool()._onGetCUrrentDate(),
      period: 5,
      cycle: 28,
      isPredictionSwitchOpen: false,
      onCycleConfigChange: this._onCycleConfigChangeCallback,
      isFirstUse: true,
    });
  }

  /** The watch has got its first cycle settings. */
  private readonly _onCycleConfigChangeCallback = () => {
    this.parts.upkeep.isFirstUseFemaleHealth = false;
  };

  private readonly _cycleCallback = () => {
    this.home.after(CYCLE_RELOAD_DELAY, () => this.parts.queries._onGetFemaleHealthData());
  };

  private open(route: string, params: object): void {
    const { loginInfo, getCardDataDeviceId } = this.home;
    this.home.navigation.navigate(route, { loginInfo, connectedMac: getCardDataDeviceId, ...params });
  }
}
