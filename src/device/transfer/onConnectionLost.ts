import type { ScreenModel } from '../../platform/ScreenModel';
import { isConnectedEvent, isSameWatch } from '../presence/connectTypes';

export type ScreenLife = Pick<ScreenModel<object>, 'runAfter' | 'listen' | 'addCleanup'>;

const LINK_LOST = 3;
const ADAPTER_OFF = 10;

/** Tells once of each loss of the link, of which the phone may tell in several events. */
export function onConnectionLost(screen: ScreenLife, mac: string, onLost: () => void): () => void {
  let isLost = false;
  const lose = () => {
    if (isLost) return;
    isLost = true;
    onLost();
  };
  const releases = [
    screen.listen('ConnectEvent', (event) => {
      if (!isSameWatch(event.mac, mac)) return;
      if (isConnectedEvent(event)) isLost = false;
      else lose();
    }),
    screen.listen('BlueToothEvent', ({ stateCode, address = '' }) => {
      if (stateCode === ADAPTER_OFF || (stateCode === LINK_LOST && isSameWatch(address, mac))) lose();
    }),
  ];
  return () => {
    for (const release of releases) release();
  };
}
