import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { type CycleSync, getCycleSync } from '../../health/cycle/CycleSync';
import { _transformFemaleData, isUnconfigured } from '../../health/cycle/cycleConfig';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import type { HomeScreenBase } from '../HomeScreenBase';

/** Shows the menstrual cycle of the connected watch on its card. Don't write it to the log. */
export class CycleCardSync {
  /** MAC addresses, in lower case, of the watches that have reported that they have no cycle settings yet. */
  private readonly unconfiguredMacs = new Set<string>();
  private unsubscribeFromCycle = () => {};

  constructor(private readonly homeScreen: HomeScreenBase) {}

  /** Whether this watch has reported that it has no cycle settings yet. */
  isFirstUseFemaleHealth(mac: string): boolean {
    return this.unconfiguredMacs.has(mac.toLowerCase());
  }

  /** Reads the cycle settings from the watch. */
  async _getFemaleConfig(mac: string): Promise<void> {
    const { homeScreen } = this;
    const { isDeviceConnect, getFemaleCycleConfig } = Iot.devicesManager;
    const isConnected = await isDeviceConnect(mac).catch(() => false);
    const config = isConnected ? await getFemaleCycleConfig(mac).catch(() => undefined) : undefined;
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
    if (isUnconfigured(config)) this.unconfiguredMacs.add(mac.toLowerCase());
    else void this.onCycleSetUp(mac)?.refresh();
  }

  /**
   * Call when the watch has cycle settings. Shows the cycle on the card, and updates the card after every change.
   * Returns the cycle, or undefined if nobody is logged in.
   */
  onCycleSetUp(mac: string): CycleSync | undefined {
    const { homeScreen } = this;
    this.unconfiguredMacs.delete(mac.toLowerCase());
    if (!homeScreen.loginInfo) return undefined;
    const cycleSync = getCycleSync(mac, homeScreen.loginInfo.userVO.userId);
    const updateCard = () => {
      if (cycleSync.isLoaded) homeScreen.setState({ cycleData: _transformFemaleData(cycleSync.cycle) });
    };
    updateCard();
    this.unsubscribeFromCycle();
    this.unsubscribeFromCycle = homeScreen.addCleanup(cycleSync.store.subscribe(updateCard));
    return cycleSync;
  }
}
