import { CommonActions } from '@react-navigation/native';
import { isActivityRunning, waitForActivityEnd } from '../../device/activities';
import { systemClock } from '../../platform/clock';
import { overlays } from '../widgets/overlay/overlays';
import type { ToolkitNavigation } from './leaveRequests';
import type { ParamsArgument, RouteName, Routes } from './types';

export type TabsNavigation = Pick<ToolkitNavigation, 'dispatch' | 'isFocused' | 'addListener'>;

/** One dialog is often followed by the next. */
const REST_MS = 400;

let tabs: TabsNavigation | undefined;
let cancelRest = () => {};
const waiting = new Map<RouteName, object | undefined>();

/**
 * Opens a page that the user hasn't asked for just now, such as for a watch that was found. It waits until a tab
 * is in front, nothing above it wants an answer, and neither a workout nor a transfer runs.
 */
export function openWhenIdle<Name extends RouteName>(
  name: Name,
  ...[params]: ParamsArgument<Routes[Name]>
): void {
  if (!tabs) return;
  waiting.set(name, params);
  openNext();
}

/** Whether `openUnasked` would open a page at once. */
export function isUserIdle(): boolean {
  const isAsked = overlays.getState().entries.some(({ isAsking }) => isAsking);
  return tabs?.isFocused() === true && !isAsked && !isActivityRunning();
}

/** The tabs open what waits for them. It is forgotten when they go, since their session is over. */
export function openUnaskedAbove(ownTabs: TabsNavigation): () => void {
  tabs = ownTabs;
  const releases = [ownTabs.addListener('focus', openAfterRest), overlays.subscribe(openAfterRest)];
  return () => {
    for (const release of releases) release();
    cancelRest();
    waiting.clear();
    tabs = undefined;
  };
}

function openAfterRest(): void {
  cancelRest();
  if (waiting.size === 0) return;
  const rest = systemClock.setTimeout(openNext, REST_MS);
  cancelRest = () => systemClock.clearTimeout(rest);
}

function openNext(): void {
  const [next] = waiting;
  if (next && isActivityRunning()) void waitForActivityEnd().then(openAfterRest);
  if (!next || !isUserIdle()) return;
  const [name, params] = next;
  waiting.delete(name);
  tabs?.dispatch(CommonActions.navigate(name, params));
}
