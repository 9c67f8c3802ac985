import type { PairedState } from '../../src/platform/native/watchConnection';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import type { Simulation } from './Simulation';

export function pair({ phone }: Simulation, watch: SimulatedWatch): void {
  const others = phone.value.pairedWatches.filter((mac) => mac !== watch.mac);
  phone.change({ pairedWatches: [...others, watch.mac] });
  watch.state.change({ isPaired: true });
}

export function removePairing({ phone, kind, watches }: Simulation, name: string): void {
  // An iOS app cannot touch the system's pairings; the user has to.
  if (kind === 'ios') return;
  const mac = name.toLowerCase();
  phone.change({ pairedWatches: phone.value.pairedWatches.filter((one) => one !== mac) });
  watches.find((watch) => watch.mac === mac)?.state.change({ isPaired: false });
}

/** What the system knows of the watch: iOS hands its notices on to paired watches only. */
export function pairedState({ phone }: Simulation, mac: string): PairedState {
  const isPaired = phone.value.pairedWatches.includes(mac.toLowerCase());
  return { isPaired, ancsState: isPaired && phone.value.isNotificationAccessGranted };
}

/** The person lets the app see the phone's notices, or no longer does; an iOS phone tells at once. */
export function grantNotificationAccess(simulation: Simulation, isNotificationAccessGranted: boolean): void {
  const { phone, kind, links, around } = simulation;
  if (isNotificationAccessGranted === phone.value.isNotificationAccessGranted) return;
  phone.change({ isNotificationAccessGranted });
  const [mac] = links.macs;
  if (kind === 'android' || !mac) return;
  around.emit('DeviceBaseEvent', {
    category: 'bleSynchronizeNotify',
    pairInfo: pairedState(simulation, mac),
  });
}
