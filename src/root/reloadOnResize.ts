import { reloadAppAsync } from 'expo';
import { AppState, Dimensions } from 'react-native';
import { isUserIdle } from '../app/navigation/openWhenIdle';
import { isBrowser } from '../app/widgets/isBrowser';
import { systemClock, type Timer } from '../platform/clock';

const DEBOUNCE_MS = 1000;
/**
 * How long changes are ignored after the start. Some phones first report a wrong width at each start, so the app would
 * restart forever.
 */
const IGNORED_MS = isBrowser ? 0 : 10_000;

// These are outside the function, because Android can close the app's window and open it again in the same process.
const startTime = systemClock.now();
let initialWidth = getWindowWidth();

/**
 * Reloads the app when its window has a new width, because screens are laid out for the width at the start. This
 * happens if a phone is folded or turned, or a browser window is resized. Waits until the user is idle, because their
 * input would be lost. Returns a function that removes the listener.
 */
export function reloadOnResize(): () => void {
  let debounceTimer: Timer | undefined;
  const stopTimer = () => {
    if (debounceTimer) systemClock.clearTimeout(debounceTimer);
  };
  const scheduleReload = () => {
    stopTimer();
    const width = getWindowWidth();
    if (systemClock.now() - startTime < IGNORED_MS) initialWidth = width;
    else if (width !== initialWidth) debounceTimer = systemClock.setTimeout(reloadWhenIdle, DEBOUNCE_MS);
  };
  const reloadWhenIdle = () => {
    if (isUserIdle() && AppState.currentState === 'active') void reloadAppAsync();
    else scheduleReload();
  };
  scheduleReload();
  const removeListener = listenToResize(scheduleReload);
  return () => {
    stopTimer();
    removeListener();
  };
}

function getWindowWidth(): number {
  return isBrowser ? window.innerWidth : Dimensions.get('window').width;
}

function listenToResize(listener: () => void): () => void {
  if (!isBrowser) {
    const subscription = Dimensions.addEventListener('change', listener);
    return () => subscription.remove();
  }
  // The event of `Dimensions` would also come when the user zooms.
  window.addEventListener('resize', listener);
  return () => window.removeEventListener('resize', listener);
}
