/*
 * Switches Bluetooth on or off for the whole simulation and tidies up the list of paired watches.
 * Switching off ends running attempts and connections before the app hears of it.
 */
import { createBluetoothOffFailure } from './failures';
import type { Simulation } from './Simulation';
import { BLUETOOTH_OFF_CODE, BLUETOOTH_ON_CODE } from './WatchConnections';
import type { WatchConnector } from './WatchConnector';

/** The phone's Bluetooth settings. */
export class BluetoothAdapter {
  constructor(
    private readonly simulation: Simulation,
    private readonly connector: WatchConnector,
  ) {}

  setEnabled(isOn: boolean): void {
    const { phoneState, connections, environment } = this.simulation;
    // Setting the same value again must not send another event.
    if (isOn === phoneState.value.isBluetoothOn) return;
    phoneState.update({ isBluetoothOn: isOn });
    // Read before disconnectAll, so that the event can still name the watch. With several
    // connected watches, it names the first.
    const [mac = ''] = connections.connectedMacs;
    if (!isOn) {
      this.connector.cancelAll(createBluetoothOffFailure());
      connections.disconnectAll();
    }
    environment.emit('BlueToothEvent', {
      stateCode: isOn ? BLUETOOTH_ON_CODE : BLUETOOTH_OFF_CODE,
      address: mac,
    });
  }

  /**
   * Removes watches from the phone's paired devices if they no longer know the phone. Otherwise, they can't be paired
   * again.
   */
  removeBrokenPairings(): void {
    const { phoneState, watches } = this.simulation;
    // A pairing is also dropped if no simulated watch has its address.
    const isStillPaired = (mac: string) =>
      watches.some((watch) => watch.mac === mac && watch.state.value.isPaired);
    phoneState.update({ pairedWatches: phoneState.value.pairedWatches.filter(isStillPaired) });
  }
}
