import { CommonActions } from '@react-navigation/native';
import { isActivityRunning, waitForActivityEnd } from '../../device/activities';
import { systemClock } from '../../platform/clock';
import { overlays } from '../widgets/overlay/overlays';
import type { RawNavigation } from './backHandling';
import type { ParamsArgument, RouteName, Routes } from './types';

export type TabsNavigation = Pick<RawNavigation, 'dispatch' | 'isFocused' | 'addListener'>;

/** One dialog is often followed by the next. */
const IDLE_DELAY_MS = 400;

let tabsNavigation: TabsNavigation | undefined;
let cancelTimer = () => {};
const pendingScreens = new Map<RouteName, object | undefined>();

/**
 * Opens a page that the user hasn't asked for just now, such as for a watch that was found. It waits until a tab
 * is in front, nothing above it wants an answer, and neither a workout nor a transfer runs.
 */
export function openWhenIdle<Name extends RouteName>(
  name: Name,
  ...[params]: ParamsArgument<Routes[Name]>
): void {
  if (!tabsNavigation) return;
  pendingScreens.set(name, params);
  openNextScreen();
}

/** Whether `openUnasked` would open a page at once. */
export function isUserIdle(): boolean {
  const isDialogOpen = overlays.getState().entries.some(({ isBlocking }) => isBlocking);
  return tabsNavigation?.isFocused() === true && !isDialogOpen && !isActivityRunning();
}

/** The tabs open what waits for them. It is forgotten when they go, since their session is over. */
export function openPendingScreensAbove(newTabsNavigation: TabsNavigation): () => void {
  tabsNavigation = newTabsNavigation;
  const unsubscribers = [
    newTabsNavigation.addListener('focus', openAfterDelay),
    overlays.subscribe(openAfterDelay),
  ];
  return () => {
    for (const unsubscribe of unsubscribers) unsubscribe();
    cancelTimer();
    pendingScreens.clear();
    tabsNavigation = undefined;
  };
}

function openAfterDelay(): void {
  cancelTimer();
  if (pendingScreens.size === 0) return;
  const timer = systemClock.setTimeout(openNextScreen, IDLE_DELAY_MS);
  cancelTimer = () => systemClock.clearTimeout(timer);
}

function openNextScreen(): void {
  const [nextScreen] = pendingScreens;
  if (nextScreen && isActivityRunning()) void waitForActivityEnd().then(openAfterDelay);
  if (!nextScreen || !isUserIdle()) return;
  const [name, params] = nextScreen;
  pendingScreens.delete(name);
  tabsNavigation?.dispatch(CommonActions.navigate(name, params));
}
