import { systemClock, type Timer } from '../../platform/clock';

/** One delayed action that ends with its screen. Not a hook of React: a screen makes one and keeps it. */
export function useDelayService() {
  let timer: Timer | undefined;
  let isDestroyed = false;

  const cancel = () => {
    if (timer) systemClock.clearTimeout(timer);
    timer = undefined;
  };

  return {
    delay(action: () => void, ms = 1000): void {
      if (isDestroyed) return;
      cancel();
      timer = systemClock.setTimeout(() => {
        timer = undefined;
        action();
      }, ms);
    },

    /** True ends what is pending and refuses what follows; false allows it again. */
    setIsDestroyFlag(flag: boolean): void {
      isDestroyed = flag;
      if (flag) cancel();
    },
  };
}
