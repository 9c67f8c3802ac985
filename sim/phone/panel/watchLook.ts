/*
 * Turns a simulated watch into the plain values that the panel draws. It calls `remind` on the
 * watch before it reads anything from it, and puts the link, the reach and the battery into one
 * line of text.
 */
import type { WatchLook } from '../../panel/panel';
import { activeFace } from '../../watch/activeFace';
import { isFirstModel } from '../../watch/models';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import type { Happenings } from '../happenings';
import type { Services } from '../services';
import { noticeOn } from './displayNotice';

/** What the wearer sees: the watch's face, or what lies over it. */
export function watchLook(watch: SimulatedWatch, services: Services, happenings: Happenings): WatchLook {
  watch.remind();
  return {
    name: watch.model.name,
    state: describe(watch, services),
    isRound: !isFirstModel(watch.model.pid),
    isLit: watch.isThere,
    face: activeFace(watch, new Date()),
    notice: noticeOn(watch, services, happenings),
  };
}

function describe({ mac, state }: SimulatedWatch, { simulation: { links } }: Services): string {
  const { isInReach, battery, isCharging } = state.value;
  // An open link wins over reach. A charging watch in reach, without a link and at 79.6, gives
  // "not connected, battery 80%, charging".
  const link = links.isOpen(mac) ? 'connected' : isInReach ? 'not connected' : 'out of reach';
  return `${link}, battery ${Math.round(battery)}%${isCharging ? ', charging' : ''}`;
}
