import { systemClock, type Timer } from '../../platform/clock';

/**
 * Distinguishes a long press from a short one. Despite its name, this isn't a React hook: each screen calls it once and
 * keeps the result.
 */
export function usePressService(holdTime = 1000) {
  let timer: Timer | undefined;
  let isPressing = false;
  let isHeld = false;

  return {
    /** Resolves when the press has lasted long enough. Never resolves if it ends earlier. */
    onPressIn(): Promise<void> {
      if (timer) systemClock.clearTimeout(timer);
      isPressing = true;
      isHeld = false;
      return new Promise((resolve) => {
        timer = systemClock.setTimeout(() => {
          isHeld = true;
          timer = undefined;
          resolve();
        }, holdTime);
      });
    },

    /** Returns whether it was a long press. Rejects if there was no press. */
    async onPressOut(): Promise<boolean> {
      if (!isPressing) throw undefined;
      const wasHeld = isHeld;
      if (timer) systemClock.clearTimeout(timer);
      timer = undefined;
      isPressing = false;
      isHeld = false;
      return wasHeld;
    },
  };
}
