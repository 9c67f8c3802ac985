import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';
import type { SystemServices } from './SystemServices';

/** If the phone doesn't know yet, it counts as online. */
const isOnline = ({ isInternetReachable }: NetworkState) => isInternetReachable !== false;

export const network: Pick<SystemServices, 'isOnline' | 'onBackOnline'> = {
  isOnline: async () => isOnline(await getNetworkStateAsync()),
  onBackOnline(handler) {
    // Undefined until the phone has reported its state. The first event doesn't have to be a change: Android phones also
    // send events when only the signal strength changes, and iPhones send one when the listener is added.
    let wasOnline: boolean | undefined;
    getNetworkStateAsync().then(
      (state) => {
        // On iPhones, the response can take 5 seconds. An event that has arrived before is newer.
        wasOnline ??= isOnline(state);
      },
      () => {},
    );
    return addNetworkStateListener((state) => {
      const hasReconnected = isOnline(state) && wasOnline === false;
      wasOnline = isOnline(state);
      if (hasReconnected) handler();
    });
  },
};
