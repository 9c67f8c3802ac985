import { bluetoothOffFailure } from './failures';
import type { Simulation } from './Simulation';
import { ADAPTER_OFF, ADAPTER_ON } from './WatchConnections';
import type { WatchConnector } from './WatchConnector';

/** The phone's Bluetooth settings. */
export class BluetoothAdapter {
  constructor(
    private readonly simulation: Simulation,
    private readonly connector: WatchConnector,
  ) {}

  setEnabled(isOn: boolean): void {
    const { phoneState, connections, environment } = this.simulation;
    if (isOn === phoneState.value.isBluetoothOn) return;
    phoneState.update({ isBluetoothOn: isOn });
    const [mac = ''] = connections.connectedMacs;
    if (!isOn) {
      this.connector.cancelAll(bluetoothOffFailure());
      connections.disconnectAll();
    }
    environment.emit('BlueToothEvent', { stateCode: isOn ? ADAPTER_ON : ADAPTER_OFF, address: mac });
  }

  /**
   * Removes watches from the phone's paired devices if they no longer know the phone. Otherwise, they can't be paired
   * again.
   */
  removeBrokenPairings(): void {
    const { phoneState, watches } = this.simulation;
    const isStillPaired = (mac: string) =>
      watches.some((watch) => watch.mac === mac && watch.state.value.isPaired);
    phoneState.update({ pairedWatches: phoneState.value.pairedWatches.filter(isStillPaired) });
  }
}
