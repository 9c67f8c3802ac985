import { isUserIdle } from '../app/navigation/openWhenIdle';
import { isBrowser } from '../app/widgets/isBrowser';
import { systemClock, type Timer } from '../platform/clock';

const REST_MS = 1000;

/**
 * Screens are laid out by the width that the window had at the start. When a browser's window has rested at another one,
 * the page is loaded again, as soon as that disturbs nobody.
 */
export function followWidth(): (() => void) | undefined {
  if (!isBrowser) return undefined;
  const { innerWidth } = window;
  let rest: Timer | undefined;
  const wait = () => {
    if (rest) systemClock.clearTimeout(rest);
    if (window.innerWidth !== innerWidth) rest = systemClock.setTimeout(loadAgain, REST_MS);
  };
  const loadAgain = () => {
    if (isUserIdle()) window.location.reload();
    else wait();
  };
  window.addEventListener('resize', wait);
  return () => {
    if (rest) systemClock.clearTimeout(rest);
    window.removeEventListener('resize', wait);
  };
}
