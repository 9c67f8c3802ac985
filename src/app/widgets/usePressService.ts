import { systemClock, type Timer } from '../../platform/clock';

/** Tells a held press from a short one. Not a hook of React: a screen makes one and keeps it. */
export function usePressService(holdTime = 1000) {
  let timer: Timer | undefined;
  let isPressing = false;
  let isHeld = false;

  return {
    /** Resolves once the press has been held long enough, and never when it ends before. */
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

    /** Says whether the press was a held one. Rejects when there is none to end. */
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
