/*
 * Turns the state of a watch into the plain view that the panel draws, with its face, status line
 * and covering notice. It is a snapshot, so it has to be created again to show a change.
 */
import type { WatchView } from '../../panel/panel';
import { renderActiveFace } from '../../watch/renderActiveFace';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import { isFirstModel } from '../../watch/watchInfo';
import type { PanelActions } from '../panelActions';
import type { Services } from '../services';
import { getDisplayNotice } from './getDisplayNotice';

/** Returns what the wearer sees: the watch face, and a notice that may cover it. */
export function createWatchView(watch: SimulatedWatch, services: Services, actions: PanelActions): WatchView {
  // Runs before the state is read below, so whatever it changes on the watch already appears in
  // this view.
  watch.showDueReminders();
  return {
    name: watch.info.name,
    state: describeStatus(watch, services),
    isRound: !isFirstModel(watch.info.pid),
    isLit: watch.isReachable,
    face: renderActiveFace(watch, new Date(watch.getShownTime())),
    notice: getDisplayNotice(watch, services, actions),
  };
}

/**
 * Being connected takes precedence over reach. A watch in reach without a connection, charging at
 * 56.6%, gives 'not connected, battery 57%, charging'.
 */
function describeStatus({ mac, state }: SimulatedWatch, { simulation: { connections } }: Services): string {
  const { isInReach, battery, isCharging } = state.value;
  const connectionText = connections.isConnected(mac)
    ? 'connected'
    : isInReach
      ? 'not connected'
      : 'out of range';
  return `${connectionText}, battery ${Math.round(battery)}%${isCharging ? ', charging' : ''}`;
}
