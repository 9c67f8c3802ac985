import { isUserIdle } from '../app/navigation/openWhenIdle';
import { isBrowser } from '../app/widgets/isBrowser';
import { systemClock, type Timer } from '../platform/clock';

const DEBOUNCE_MS = 1000;

/**
 * Reloads the page when the browser window has a new width, because screens are laid out for the width at the start.
 * Waits until the user is idle. Returns a function that removes the listener, or undefined outside a browser.
 */
export function reloadOnResize(): (() => void) | undefined {
  if (!isBrowser) return undefined;
  const { innerWidth: initialWidth } = window;
  let debounceTimer: Timer | undefined;
  const scheduleReload = () => {
    if (debounceTimer) systemClock.clearTimeout(debounceTimer);
    if (window.innerWidth !== initialWidth)
      debounceTimer = systemClock.setTimeout(reloadWhenIdle, DEBOUNCE_MS);
  };
  const reloadWhenIdle = () => {
    if (isUserIdle()) window.location.reload();
    else scheduleReload();
  };
  window.addEventListener('resize', scheduleReload);
  return () => {
    if (debounceTimer) systemClock.clearTimeout(debounceTimer);
    window.removeEventListener('resize', scheduleReload);
  };
}
