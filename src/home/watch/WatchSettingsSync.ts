import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { waitForActivityEnd } from '../../device/activities';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { DeviceUtil } from '../../device/DeviceUtil';
import { saveAboutDevicesInfo } from '../../device/deviceInfo';
import { type CycleSync, getCycleSync } from '../../health/cycle/CycleSync';
import { _transformFemaleData, isUnconfigured } from '../../health/cycle/cycleConfig';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { phone } from '../../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { sendUserSwitches } from '../../settings/switches/sendUserSwitches';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { HomeServices } from '../HomeServices';

/**
 * Syncs settings between the phone, the watch and the cloud: the time zone, switches, the firmware version and the
 * cycle.
 */
export class WatchSettingsSync {
  /** MAC addresses, in lower case, of the watches that have reported that they have no cycle settings yet. */
  private readonly unconfiguredMacs = new Set<string>();
  /** The phone's offset from UTC, in minutes, when the watch last got the time. */
  private sentUtcOffset = new Date().getTimezoneOffset();
  private unsubscribeFromCycle = () => {};

  constructor(
    private readonly homeScreen: HomeScreenBase,
    private readonly services: Pick<HomeServices, 'firmwareNotifier'>,
  ) {}

  // Time zone

  /** Uploads the time zone. Returns false if that fails. It is then uploaded again after the next check. */
  async _onSetTimeZone(timeZone: string): Promise<boolean> {
    try {
      await callCloud(new VmWatchFetchAccess()._setTimeZone, { timeZones: timeZone });
      this.homeScreen.log('_onSetTimeZone result success');
      DataCache.getInstance().saveTimeZone(timeZone);
      return true;
    } catch (error) {
      this.homeScreen.log(`_onSetTimeZone failed: ${error}`);
      return false;
    }
  }

  /** Call after every connection. Sends the time to the watch if the time zone has changed. */
  async _onSendChangedTimeZone(mac: string): Promise<void> {
    const { homeScreen } = this;
    try {
      const timeZone = await Iot.appManager.getTimeZone();
      if (homeScreen.isUnmounted || timeZone === DataCache.getInstance().timeZones.timeZoneString) return;
      await this.sendTime(mac);
    } catch (error) {
      homeScreen.log(`mac:${mac} update TimeZone failure reason:${(error as Error).message}`);
    }
  }

  /**
   * Sends the time to the connected watch if the phone's clock has changed, because of daylight saving time or after a
   * flight. If the watch is receiving a file, waits until this has ended. If sending fails, the next call tries again.
   */
  async sendTimeAfterClockChange(): Promise<void> {
    // This also updates the time zone of `Date`.
    await Iot.appManager.getTimeZone().catch(() => {});
    await waitForActivityEnd('transfer');
    const previousOffset = this.sentUtcOffset;
    const utcOffset = new Date().getTimezoneOffset();
    if (this.homeScreen.isUnmounted || utcOffset === previousOffset) return;
    this.sentUtcOffset = utcOffset;
    await this.sendTime(ConnectDevicePresence.getInstance().currentMac).catch(() => {
      this.sentUtcOffset = previousOffset;
    });
  }

  private async sendTime(mac: string): Promise<void> {
    await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.sendCurrentTime(mac, false));
    this.homeScreen.log(`mac:${mac} update TimeZone success`);
  }

  // Switches

  /** Call after every connection. Sends the selection of apps whose notifications the watch shows. */
  _onSetUserConfig(mac: string): void {
    if (this.homeScreen.loginInfo && phone.os === 'android') void new DeviceUtil()._onSetMsgSwitch(mac);
  }

  /** Sends the user's switches to each watch that is added, or added again after a reset. */
  listenForAddedWatches(): void {
    const { homeScreen } = this;
    homeScreen.listen('AddDeviceFinish', ({ mac, isConnected }) => {
      const { loginInfo } = homeScreen;
      if (isConnected && loginInfo) void sendUserSwitches(mac, String(loginInfo.userVO.userId));
    });
  }

  // Firmware version and serial number

  /** Reads the version and the serial number, and checks for new firmware. */
  async _onGetFirmwareVersion(mac: string): Promise<void> {
    try {
      const version = await Iot.devicesManager.getFirmwareVersion(mac);
      if (this.homeScreen.isUnmounted) return;
      this.services.firmwareNotifier._onCheckOtaAvailable(mac, version);
      const serialNumber = await Iot.devicesManager.getSnNumber(mac);
      saveAboutDevicesInfo(mac, serialNumber ?? '', version);
    } catch {
      // The watch has disconnected. Its values are read after the next connection.
    }
  }

  // Cycle settings. Don't write them to the log.

  /** Whether this watch has reported that it has no cycle settings yet. */
  isFirstUseFemaleHealth(mac: string): boolean {
    return this.unconfiguredMacs.has(mac.toLowerCase());
  }

  /** Call when the watch has stored its first cycle settings. */
  onCycleSetUp(mac: string): void {
    this.unconfiguredMacs.delete(mac.toLowerCase());
    this.subscribeToCycle(mac);
  }

  /** Reads the cycle settings from the watch. */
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
    homeScreen.log(`isFirstUseFemaleHealth:${this.isFirstUseFemaleHealth(mac)}`);
  }

  /** Listens for cycle settings that the user changes on the watch. */
  _onWatchConfigChangeListener(): void {
    this.homeScreen.listen('FemaleConfigEvent', (config) => {
      this.homeScreen.log('RN receive active report.');
      this.onCycleConfig(ConnectDevicePresence.getInstance().currentMac, config);
    });
  }

  private onCycleConfig(mac: string, config: FemaleCycleConfig): void {
    if (isUnconfigured(config)) {
      this.unconfiguredMacs.add(mac.toLowerCase());
      return;
    }
    this.unconfiguredMacs.delete(mac.toLowerCase());
    void this.subscribeToCycle(mac)?.refresh();
  }

  /** Shows the synced cycle on the card, and updates it after every change. */
  subscribeToCycle(mac: string): CycleSync | undefined {
    const { homeScreen } = this;
    if (!homeScreen.loginInfo) return undefined;
    const cycleSync = getCycleSync(mac, homeScreen.loginInfo.userVO.userId);
    const updateCycleCard = () => {
      if (cycleSync.isLoaded) homeScreen.setState({ cycleData: _transformFemaleData(cycleSync.cycle) });
    };
    updateCycleCard();
    this.unsubscribeFromCycle();
    this.unsubscribeFromCycle = homeScreen.addCleanup(cycleSync.store.subscribe(updateCycleCard));
    return cycleSync;
  }
}
