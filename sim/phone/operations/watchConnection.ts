import type { WatchConnectionOperations } from '../../../src/platform/native/watchConnection';
import { pairedState, removePairing } from '../pairing';
import type { Services } from '../services';

export function watchConnection({ simulation, scanner, binder }: Services): WatchConnectionOperations {
  const { phone, links } = simulation;
  const failLink = (failure: unknown) => {
    throw simulation.say('link', failure);
  };

  return {
    scanBLEDevice: (mac) => scanner.find(mac),
    cancelScan: () => scanner.cancel(),
    connectBleDevice: async (mac) => links.watch(mac).mac,
    getBleSwitchStatus: async () => phone.value.isBluetoothOn,
    isGpsEnabled: async () => phone.value.isPositioningOn,
    isDeviceConnect: async (mac) => links.isOpen(mac),
    isDeviceConnecting: async () => links.macs.length > 0,
    getAllConnectedDevice: async () => JSON.stringify(links.macs),
    bindDevicePresence: (mac, params) => binder.bind(mac, params).catch(failLink),
    reConnectDevicePresence: (mac, params) => binder.reconnect(mac, params).catch(failLink),
    cancelAddTask: async (mac) => binder.cancel(mac),
    cancelConnectProgress: async (mac) => binder.cancel(mac),
    disConnectDevice: async (mac) => links.close(mac),
    disConnectAllDevice: async () => links.closeAll(),

    onDestory: async () => {
      scanner.cancel();
      binder.cancelAll();
      links.closeAll();
      phone.change({ userId: '' });
    },

    unBindDevice: async (mac) => {
      links.close(mac);
      removePairing(simulation, mac);
      simulation.watchNamed(mac)?.state.change({ boundTo: '' });
    },

    getDevicePairedState: async (mac) => pairedState(simulation, mac),

    resetDevice: async (mac) => {
      const watch = links.watch(mac);
      removePairing(simulation, watch.mac);
      watch.reset();
      links.lose(watch.mac);
    },
  };
}
