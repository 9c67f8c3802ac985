import type { PairedState } from '../../src/platform/native/watchConnection';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import type { Simulation } from './Simulation';

export function pairWatch({ phoneState }: Simulation, watch: SimulatedWatch): void {
  const otherMacs = phoneState.value.pairedWatches.filter((mac) => mac !== watch.mac);
  phoneState.update({ pairedWatches: [...otherMacs, watch.mac] });
  watch.state.update({ isPaired: true });
}

export function removePairing({ phoneState, os, watches }: Simulation, watchMac: string): void {
  // On iOS, only the user can remove a pairing.
  if (os === 'ios') return;
  const mac = watchMac.toLowerCase();
  phoneState.update({
    pairedWatches: phoneState.value.pairedWatches.filter((pairedMac) => pairedMac !== mac),
  });
  watches.find((watch) => watch.mac === mac)?.state.update({ isPaired: false });
}

/** Returns what the phone's system knows about the watch. iOS forwards notifications only to paired watches. */
export function getPairedState({ phoneState }: Simulation, mac: string): PairedState {
  const isPaired = phoneState.value.pairedWatches.includes(mac.toLowerCase());
  return { isPaired, ancsState: isPaired && phoneState.value.isNotificationAccessGranted };
}

/** Sets whether the app can read the phone's notifications. An iOS phone reports the change at once. */
export function setNotificationAccess(simulation: Simulation, isNotificationAccessGranted: boolean): void {
  const { phoneState, os, connections, environment } = simulation;
  if (isNotificationAccessGranted === phoneState.value.isNotificationAccessGranted) return;
  phoneState.update({ isNotificationAccessGranted });
  const [mac] = connections.connectedMacs;
  if (os === 'android' || !mac) return;
  environment.emit('DeviceBaseEvent', {
    category: 'bleSynchronizeNotify',
    pairInfo: getPairedState(simulation, mac),
  });
}
