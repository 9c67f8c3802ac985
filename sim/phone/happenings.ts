import { DeviceEvents } from '../../src/device/enumerations';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import { bluetoothOff } from './failures';
import type { Services } from './services';
import { ADAPTER_OFF, ADAPTER_ON } from './WatchLinks';

/** What can happen around the app: the panel offers it to people, and tests call it. */
export function createHappenings({ simulation, binder }: Services) {
  const { phone, links, around } = simulation;
  const tellAdapter = (stateCode: number, address = '') =>
    around.emit(DeviceEvents.bluetooth_event, { stateCode, address });

  return {
    answerOnWatch: (isWelcome: boolean) => binder.answerOnWatch(isWelcome),

    putInReach(watch: SimulatedWatch, isInReach: boolean): void {
      watch.state.change({ isInReach });
      if (!isInReach) links.lose(watch.mac);
    },

    switchBluetooth(isOn: boolean): void {
      if (isOn === phone.value.isBluetoothOn) return;
      phone.change({ isBluetoothOn: isOn });
      if (isOn) {
        tellAdapter(ADAPTER_ON);
        return;
      }
      const [connected] = links.macs;
      binder.cancelAll(bluetoothOff());
      links.closeAll();
      tellAdapter(ADAPTER_OFF, connected);
    },

    /** The watch no longer knows the phone, which still has it among its Bluetooth devices. */
    forgetPhone(watch: SimulatedWatch): void {
      watch.state.change({ isPaired: false });
      links.lose(watch.mac);
    },

    /** What a person does in the phone's Bluetooth settings. */
    forgetWatches(): void {
      phone.change({ pairedWatches: [] });
      links.closeAll();
    },
  };
}

export type Happenings = ReturnType<typeof createHappenings>;
