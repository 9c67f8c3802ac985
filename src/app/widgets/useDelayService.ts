import { systemClock, type Timer } from '../../platform/clock';

/**
 * Creates a timer for one delayed action, which is cancelled when the screen closes. Despite its name, this isn't a
 * React hook: each screen calls it once and keeps the result.
 */
export function useDelayService() {
  let timer: Timer | undefined;
  let isDestroyed = false;

  const cancelTimer = () => {
    if (timer) systemClock.clearTimeout(timer);
    timer = undefined;
  };

  return {
    delay(action: () => void, ms = 1000): void {
      if (isDestroyed) return;
      cancelTimer();
      timer = systemClock.setTimeout(() => {
        timer = undefined;
        action();
      }, ms);
    },

    /** True cancels the pending action and rejects new ones. False allows them again. */
    setIsDestroyFlag(flag: boolean): void {
      isDestroyed = flag;
      if (flag) cancelTimer();
    },
  };
}
