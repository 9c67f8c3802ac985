import { isUserIdle } from '../app/navigation/openWhenIdle';
import { isBrowser } from '../app/widgets/isBrowser';
import { systemClock, type Timer } from '../platform/clock';

const DEBOUNCE_MS = 1000;

/**
 * Screens are laid out by the width that the window had at the start. When a browser's window has rested at another one,
 * the page is loaded again, as soon as that disturbs nobody.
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
