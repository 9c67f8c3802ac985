import { CommonActions } from '@react-navigation/native';
import { isActivityRunning, waitForActivityEnd } from '../../device/activities';
import { systemClock } from '../../platform/clock';
import { overlays } from '../widgets/overlay/overlays';
import type { RawNavigation } from './backHandling';
import type { ParamsArgument, RouteName, Routes } from './types';

export type TabsNavigation = Pick<RawNavigation, 'dispatch' | 'isFocused' | 'addListener'>;

/** Wait after a dialog has closed, because another one often follows. */
const IDLE_DELAY_MS = 400;

let tabsNavigation: TabsNavigation | undefined;
let cancelTimer = () => {};
const pendingScreens = new Map<RouteName, object | undefined>();

/**
 * Opens a screen that the user hasn't asked for, e.g. for a watch that was found. Waits until one of the main tabs is
 * visible without a dialog, and neither a workout nor a transfer is running.
 */
export function openWhenIdle<Name extends RouteName>(
  name: Name,
  ...[params]: ParamsArgument<Routes[Name]>
): void {
  if (!tabsNavigation) return;
  pendingScreens.set(name, params);
  openNextScreen();
}

/** Whether `openWhenIdle` would open a screen at once. */
export function isUserIdle(): boolean {
  const isDialogOpen = overlays.getState().entries.some(({ isBlocking }) => isBlocking);
  return tabsNavigation?.isFocused() === true && !isDialogOpen && !isActivityRunning();
}

/**
 * Opens pending screens above the given tabs. Returns a function to call when the tabs are unmounted: it discards the
 * pending screens, because the session has ended.
 */
export function openPendingScreensAboveTabs(newTabsNavigation: TabsNavigation): () => void {
  tabsNavigation = newTabsNavigation;
  const unsubscribers = [
    newTabsNavigation.addListener('focus', scheduleNextScreen),
    overlays.subscribe(scheduleNextScreen),
  ];
  return () => {
    for (const unsubscribe of unsubscribers) unsubscribe();
    cancelTimer();
    pendingScreens.clear();
    tabsNavigation = undefined;
  };
}

function scheduleNextScreen(): void {
  cancelTimer();
  if (pendingScreens.size === 0) return;
  const timer = systemClock.setTimeout(openNextScreen, IDLE_DELAY_MS);
  cancelTimer = () => systemClock.clearTimeout(timer);
}

function openNextScreen(): void {
  const [nextScreen] = pendingScreens;
  if (!nextScreen) return;
  if (isActivityRunning()) void waitForActivityEnd().then(scheduleNextScreen);
  if (!isUserIdle()) return;
  const [name, params] = nextScreen;
  pendingScreens.delete(name);
  tabsNavigation?.dispatch(CommonActions.navigate(name, params));
}
