import { useEffect, useRef } from 'react';

const LONG_PRESS_MS = 500;

/** Tells a long press from a tap. A browser's own long press knows fingers only, this one keys as well. */
export function useHold(onTap: () => void, onHold: () => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const wasHeld = useRef(false);
  useEffect(() => () => clearTimeout(timer.current), []);
  return {
    onPressIn: () => {
      wasHeld.current = false;
      timer.current = setTimeout(() => {
        wasHeld.current = true;
        onHold();
      }, LONG_PRESS_MS);
    },
    onPressOut: () => clearTimeout(timer.current),
    onPress: () => {
      if (!wasHeld.current) onTap();
    },
  };
}
