import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { DeviceUtil } from '../../device/DeviceUtil';
import { saveAboutDevicesInfo } from '../../device/deviceInfo';
import { type CycleSync, getCycleSync } from '../../health/cycle/CycleSync';
import { _transformFemaleData, isUnconfigured } from '../../health/cycle/cycleConfig';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { phone } from '../../platform/phone';
import { onWatchAdded, saveSwitch, sendMissingSwitches } from '../../settings/switches/storedSwitches';
import { parseSwitchReport } from '../../settings/switches/watchSwitches';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';

/** Keeps the watch and the cloud supplied with what only the phone knows, and the app with what only the watch does. */
export class WatchSettingsSync {
  /** The watch holds no cycle settings yet. */
  isFirstUseFemaleHealth = false;
  private unsubscribeCycle = () => {};

  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Pick<HomeServices, 'firmwareNotifier'>,
  ) {}

  // The time zone

  /** Whether the cloud has taken it; if not, it is told again with the next comparison. */
  async _onSetTimeZone(timeZones: string): Promise<boolean> {
    try {
      await callCloud(new VmWatchFetchAccess()._setTimeZone, { timeZones });
      this.homeScreen.log('_onSetTimeZone result success');
      DataCache.getInstance().saveTimeZone(timeZones);
      return true;
    } catch (error) {
      this.homeScreen.log(`_onSetTimeZone failed: ${error}`);
      return false;
    }
  }

  /** On every connection: tells the time if the zone has changed. */
  async _onSendChangedTimeZone(mac: string): Promise<void> {
    const { homeScreen } = this;
    try {
      const timeZone = await Iot.appManager.getTimeZone();
      if (homeScreen.isUnmounted || timeZone === DataCache.getInstance().timeZones.timeZoneString) return;
      await Iot.devicesManager.sendCurrentTime(mac, false);
      homeScreen.log(`mac:${mac} update TimeZone success`);
    } catch (error) {
      homeScreen.log(`mac:${mac} update TimeZone failure reason:${(error as Error).message}`);
    }
  }

  // The user's switches

  /** On every connection. */
  async _onSetUserConfig(mac: string): Promise<void> {
    const { loginInfo } = this.homeScreen;
    if (!loginInfo) return;
    if (phone.os === 'android') void new DeviceUtil()._onSetMsgSwitch(mac);
    await sendMissingSwitches(mac, String(loginInfo.userVO.userId));
  }

  /** The wearer turns some on the watch, and a watch that was added has yet to get them all. */
  listenForSwitches(): void {
    const { homeScreen } = this;
    homeScreen.listen('DeviceBaseEvent', (deviceEvent) => {
      const changedSwitch = parseSwitchReport(deviceEvent);
      const { currentMac } = ConnectDevicePresence.getInstance();
      if (changedSwitch && currentMac) void saveSwitch(currentMac, changedSwitch.name, changedSwitch.isOn);
    });
    homeScreen.listen('AddDeviceFinish', async ({ mac, isConnected }) => {
      if (!isConnected) return;
      await onWatchAdded(mac);
      await this._onSetUserConfig(mac);
    });
  }

  // What the watch says of itself

  async _onGetFirmwareVersion(mac: string): Promise<void> {
    try {
      const version = await Iot.devicesManager.getFirmwareVersion(mac);
      if (this.homeScreen.isUnmounted) return;
      this.services.firmwareNotifier._onCheckOtaAvailable(mac, version);
      const serialNumber = await Iot.devicesManager.getSnNumber(mac);
      saveAboutDevicesInfo(mac, serialNumber ?? '', version);
    } catch {
      // A watch that is gone again tells with its next connection.
    }
  }

  // The cycle settings. They are not for the log.

  async _getFemaleConfig(mac: string): Promise<void> {
    const { homeScreen } = this;
    const isConnected = await Iot.devicesManager.isDeviceConnect(mac).catch(() => false);
    const config = isConnected
      ? await Iot.devicesManager.getFemaleCycleConfig(mac).catch(() => undefined)
      : undefined;
    if (homeScreen.isUnmounted) return;
    if (!config) {
      homeScreen.log('mac not connect, init female flag fail.');
      return;
    }
    this.onCycleConfig(mac, config);
    homeScreen.log(`isFirstUseFemaleHealth:${this.isFirstUseFemaleHealth}`);
  }

  _onWatchConfigChangeListener(): void {
    this.homeScreen.listen('FemaleConfigEvent', (config) => {
      this.homeScreen.log('RN receive active report.');
      this.onCycleConfig(ConnectDevicePresence.getInstance().currentMac, config);
    });
  }

  private onCycleConfig(mac: string, config: FemaleCycleConfig): void {
    this.isFirstUseFemaleHealth = isUnconfigured(config);
    if (!this.isFirstUseFemaleHealth) void this.subscribeToCycle(mac)?.onWatchReport(config);
  }

  /** From now on the card shows what the watch and the phone agree on. */
  subscribeToCycle(mac: string): CycleSync | undefined {
    const { homeScreen } = this;
    if (!homeScreen.loginInfo) return undefined;
    const cycleSync = getCycleSync(mac, homeScreen.loginInfo.userVO.userId);
    const updateHomeCycle = () => {
      if (cycleSync.isLoaded) homeScreen.setState({ cycleData: _transformFemaleData(cycleSync.cycle) });
    };
    updateHomeCycle();
    this.unsubscribeCycle();
    this.unsubscribeCycle = homeScreen.addCleanup(cycleSync.store.subscribe(updateHomeCycle));
    return cycleSync;
  }
}
