import type { PairedState } from '../../src/platform/native/watchConnection';
import type { Simulation } from './Simulation';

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
