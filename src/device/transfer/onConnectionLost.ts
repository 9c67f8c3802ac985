/*
 * Merges two kinds of event into one report of a lost connection. The flag belongs to a single
 * registration and is reset only when the same watch connects again, so repeated reports in
 * between are dropped.
 */
import type { ScreenModel } from '../../platform/ScreenModel';
import { isConnectedEvent, isSameWatch } from '../presence/connectTypes';

export type ScreenLifecycle = Pick<ScreenModel<object>, 'runAfter' | 'listen' | 'addCleanup'>;

const CONNECTION_LOST_CODE = 3;
const BLUETOOTH_OFF_CODE = 10;

/** Calls `onLost` once each time the watch is disconnected, although the phone may report this with several events. */
export function onConnectionLost(screen: ScreenLifecycle, mac: string, onLost: () => void): void {
  let isLost = false;
  const reportConnectionLoss = () => {
    if (isLost) return;
    isLost = true;
    onLost();
  };
  screen.listen('ConnectEvent', (event) => {
    if (!isSameWatch(event.mac, mac)) return;
    if (isConnectedEvent(event)) isLost = false;
    else reportConnectionLoss();
  });
  screen.listen('BlueToothEvent', ({ stateCode, address = '' }) => {
    // Bluetooth being off counts whatever the address, whereas code 3 must be about this watch.
    if (stateCode === BLUETOOTH_OFF_CODE || (stateCode === CONNECTION_LOST_CODE && isSameWatch(address, mac)))
      reportConnectionLoss();
  });
}
