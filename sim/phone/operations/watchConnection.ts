/*
 * Answers the calls that find, connect, bind and drop watches. Scanning goes to the scanner,
 * adding and reconnecting go to the connector, and the status calls read the connections and the
 * phone state. Calls that end a relationship also change the pairing and the state of the watch,
 * so their steps belong together.
 */
import type { WatchConnectionOperations } from '../../../src/platform/native/watchConnection';
import { getPairedState, removePairing } from '../pairing';
import type { Services } from '../services';

export function createConnectionOperations({
  simulation,
  scanner,
  connector,
}: Services): WatchConnectionOperations {
  const { phoneState, connections } = simulation;
  // Serves as a catch handler. It throws again after converting the failure, because returning the
  // value would turn a failed connection into a success.
  const throwConnectionFailure = (failure: unknown) => {
    throw simulation.toSelectedFormat('link', failure);
  };

  return {
    scanBLEDevice: (mac) => scanner.findWatches(mac),
    cancelScan: () => scanner.cancel(),
    connectBleDevice: async (mac) => connections.getConnectedWatch(mac).mac,
    getBleSwitchStatus: async () => phoneState.value.isBluetoothOn,
    isGpsEnabled: async () => phoneState.value.isPositioningOn,
    isDeviceConnect: async (mac) => connections.isConnected(mac),
    isDeviceConnecting: async () => connections.connectedMacs.length > 0,
    getAllConnectedDevice: async () => JSON.stringify(connections.connectedMacs),
    bindDevicePresence: (mac, params) => connector.addWatch(mac, params).catch(throwConnectionFailure),
    reConnectDevicePresence: (mac, params) => connector.reconnect(mac, params).catch(throwConnectionFailure),
    cancelAddTask: async (mac) => connector.cancel(mac),
    cancelConnectProgress: async (mac) => connector.cancel(mac),
    disConnectDevice: async (mac) => connections.disconnect(mac),
    disConnectAllDevice: async () => connections.disconnectAll(),

    onDestory: async () => {
      scanner.cancel();
      connector.cancelAll();
      connections.disconnectAll();
      phoneState.update({ userId: '' });
    },

    unBindDevice: async (mac) => {
      connections.disconnect(mac);
      removePairing(simulation, mac);
      // The watch was disconnected above, so it is looked up with findWatch and not with
      // getConnectedWatch. If there is no watch with this mac, the step is skipped.
      simulation.findWatch(mac)?.state.update({ boundTo: '' });
    },

    getDevicePairedState: async (mac) => getPairedState(simulation, mac),

    resetDevice: async (mac) => {
      // The watch is fetched before anything changes, so a failing lookup leaves the pairing
      // untouched.
      const watch = connections.getConnectedWatch(mac);
      removePairing(simulation, watch.mac);
      watch.reset();
      connections.loseConnection(watch.mac);
    },
  };
}
