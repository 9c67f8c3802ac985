import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';
import type { SystemServices } from './SystemServices';

/** A phone that doesn't know yet is not called offline. */
const isOnline = ({ isInternetReachable }: NetworkState) => isInternetReachable !== false;

export const network: Pick<SystemServices, 'isOnline' | 'onBackOnline'> = {
  isOnline: async () => isOnline(await getNetworkStateAsync()),
  onBackOnline(handler) {
    // Rather one return too many at first than one too few.
    let wasOnline = false;
    return addNetworkStateListener((state) => {
      const hasReconnected = isOnline(state) && !wasOnline;
      wasOnline = isOnline(state);
      if (hasReconnected) handler();
    });
  },
};
