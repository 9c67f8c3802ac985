import type { ScreenModel } from '../../platform/ScreenModel';
import { isConnectedEvent, isSameWatch } from '../presence/connectTypes';

export type ScreenLifecycle = Pick<ScreenModel<object>, 'runAfter' | 'listen' | 'addCleanup'>;

const CONNECTION_LOST = 3;
const BLUETOOTH_OFF = 10;

/**
 * Calls `onLost` once each time the watch is disconnected, although the phone may report this with several events.
 * Returns a function that stops this.
 */
export function onConnectionLost(screen: ScreenLifecycle, mac: string, onLost: () => void): () => void {
  let isLost = false;
  const reportLoss = () => {
    if (isLost) return;
    isLost = true;
    onLost();
  };
  const listenerRemovers = [
    screen.listen('ConnectEvent', (event) => {
      if (!isSameWatch(event.mac, mac)) return;
      if (isConnectedEvent(event)) isLost = false;
      else reportLoss();
    }),
    screen.listen('BlueToothEvent', ({ stateCode, address = '' }) => {
      if (stateCode === BLUETOOTH_OFF || (stateCode === CONNECTION_LOST && isSameWatch(address, mac)))
        reportLoss();
    }),
  ];
  return () => {
    for (const removeListener of listenerRemovers) removeListener();
  };
}
