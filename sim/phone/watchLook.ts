/*
 * Collects what the panel draws for a watch. It reads the watch's current state and the services
 * on every call and keeps nothing itself, so the panel has to call it again to see a change.
 */
import type { WatchLook } from '../panel/panel';
import { activeFace } from '../watch/activeFace';
import { isFirstModel } from '../watch/models';
import type { SimulatedWatch } from '../watch/SimulatedWatch';
import type { Services } from './services';

/** What the wearer sees: the watch's face, or what lies over it. */
export function watchLook(watch: SimulatedWatch, services: Services): WatchLook {
  return {
    name: watch.model.name,
    state: describe(watch, services),
    isRound: !isFirstModel(watch.model.pid),
    isLit: watch.state.value.isInReach,
    face: activeFace(watch, new Date()),
    notice: noticeOn(watch, services),
  };
}

function describe({ mac, state }: SimulatedWatch, { simulation: { links } }: Services): string {
  const { isInReach, battery, isCharging } = state.value;
  // An open link comes first, so the reach matters only for a watch without one.
  const link = links.isOpen(mac) ? 'connected' : isInReach ? 'not connected' : 'out of reach';
  return `${link}, battery ${Math.round(battery)}%${isCharging ? ', charging' : ''}`;
}

function noticeOn(
  watch: SimulatedWatch,
  { binder, transfers, linkedWorkout }: Services,
): WatchLook['notice'] {
  // The order of the checks is the priority, because only the first match is shown. A pairing
  // request hides a call, for example, and a call hides the progress of a transfer.
  const { isRinging, isOnCall, running } = watch.state.value;
  if (binder.asking === watch.mac) return { title: 'Join this phone?', text: 'Confirm or refuse' };
  if (isRinging) return { title: 'Here I am', text: 'The phone looks for this watch' };
  if (isOnCall) return { title: 'On a call', text: '' };
  const progress = transfers.progressOf(watch);
  // Compares with `undefined`, so that a transfer at 0% is shown, too.
  if (progress !== undefined) return { title: `${progress}%`, text: 'A file arrives' };
  // Comes before the watch's own workout, so a linked one wins if both are present.
  if (linkedWorkout.isOn(watch)) return { title: 'Workout', text: "Follows the phone's" };
  if (running) {
    return {
      title: running.pausedAt === undefined ? 'Workout' : 'Paused',
      text: running.sport.replaceAll('_', ' '),
    };
  }
  return undefined;
}
