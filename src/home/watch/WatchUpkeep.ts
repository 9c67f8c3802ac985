import { callCloud } from '../../cloud/callCloud';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { saveAboutDevicesInfo } from '../../device/aboutDevices';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { DeviceUtil } from '../../device/DeviceUtil';
import { type CycleKeeper, cycleKeeper } from '../../health/cycle/CycleKeeper';
import { _transformFemaleData, wasNeverSetUp } from '../../health/cycle/cycleConfig';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { phone } from '../../platform/phone';
import { bringSwitches, keepSwitch, onWatchAdded } from '../../settings/switches/keptSwitches';
import { reportedSwitch } from '../../settings/switches/watchSwitches';
import type { HomeCore } from '../HomeCore';
import type { HomeParts } from '../HomeParts';

/** Keeps the watch and the cloud supplied with what only the phone knows, and the app with what only the watch does. */
export class WatchUpkeep {
  /** The watch holds no cycle settings yet. */
  isFirstUseFemaleHealth = false;
  private leaveCycle = () => {};

  constructor(
    private readonly home: HomeCore,
    private readonly parts: Pick<HomeParts, 'firmware'>,
  ) {}

  // The time zone

  /** Whether the cloud has taken it; if not, it is told again with the next comparison. */
  async _onSetTimeZone(timeZones: string): Promise<boolean> {
    try {
      await callCloud(new VmWatchFetchAccess()._setTimeZone, { timeZones });
      this.home.log('_onSetTimeZone result success');
      DataCache.getInstance().saveTimeZone(timeZones);
      return true;
    } catch (failure) {
      this.home.log(`_onSetTimeZone failed: ${failure}`);
      return false;
    }
  }

  /** On every connection: tells the time if the zone has changed. */
  async _onSendChangedTimeZone(mac: string): Promise<void> {
    const { home } = this;
    try {
      const zone = await Iot.appManager.getTimeZone();
      if (home.isUnmounted || zone === DataCache.getInstance().timeZones.timeZoneString) return;
      await Iot.devicesManager.sendCurrentTime(mac, false);
      home.log(`mac:${mac} update TimeZone success`);
    } catch (error) {
      home.log(`mac:${mac} update TimeZone failure reason:${(error as Error).message}`);
    }
  }

  // The user's switches

  /** On every connection. */
  async _onSetUserConfig(mac: string): Promise<void> {
    const { loginInfo } = this.home;
    if (!loginInfo) return;
    if (phone.kind === 'android') void new DeviceUtil()._onSetMsgSwitch(mac);
    await bringSwitches(mac, String(loginInfo.userVO.userId));
  }

  /** The wearer turns some on the watch, and a watch that was added has yet to get them all. */
  followSwitches(): void {
    const { home } = this;
    home.listen('DeviceBaseEvent', (report) => {
      const reported = reportedSwitch(report);
      const { currentMac } = ConnectDevicePresence.getInstance();
      if (reported && currentMac) void keepSwitch(currentMac, reported.name, reported.isOn);
    });
    home.listen('AddDeviceFinish', async ({ mac, isConnected }) => {
      if (!isConnected) return;
      await onWatchAdded(mac);
      await this._onSetUserConfig(mac);
    });
  }

  // What the watch says of itself

  async _onGetFirmwareVersion(mac: string): Promise<void> {
    try {
      const version = await Iot.devicesManager.getFirmwareVersion(mac);
      if (this.home.isUnmounted) return;
      this.parts.firmware._onCheckOtaAvailable(mac, version);
      const serialNumber = await Iot.devicesManager.getSnNumber(mac);
      saveAboutDevicesInfo(mac, serialNumber ?? '', version);
    } catch {
      // A watch that is gone again tells with its next connection.
    }
  }

  // The cycle settings. They are not for the log.

  async _getFemaleConfig(mac: string): Promise<void> {
    const { home } = this;
    const isConnected = await Iot.devicesManager.isDeviceConnect(mac).catch(() => false);
    const config = isConnected
      ? await Iot.devicesManager.getFemaleCycleConfig(mac).catch(() => undefined)
      : undefined;
    if (home.isUnmounted) return;
    if (!config) {
      home.log('mac not connect, init female flag fail.');
      return;
    }
    this.takeCycleConfig(mac, config);
    home.log(`isFirstUseFemaleHealth:${this.isFirstUseFemaleHealth}`);
  }

  _onWatchConfigChangeListener(): void {
    this.home.listen('FemaleConfigEvent', (config) => {
      this.home.log('RN receive active report.');
      this.takeCycleConfig(ConnectDevicePresence.getInstance().currentMac, config);
    });
  }

  private takeCycleConfig(mac: string, config: FemaleCycleConfig): void {
    this.isFirstUseFemaleHealth = wasNeverSetUp(config);
    if (!this.isFirstUseFemaleHealth) void this.followCycle(mac)?.hear(config);
  }

  /** From now on the card shows what the watch and the phone agree on. */
  followCycle(mac: string): CycleKeeper | undefined {
    const { home } = this;
    if (!home.loginInfo) return undefined;
    const keeper = cycleKeeper(mac, home.loginInfo.userVO.userId);
    const show = () => {
      if (keeper.hasAnswer) home.setState({ cycleData: _transformFemaleData(keeper.cycle) });
    };
    show();
    this.leaveCycle();
    this.leaveCycle = home.addCleanup(keeper.store.subscribe(show));
    return keeper;
  }
}
