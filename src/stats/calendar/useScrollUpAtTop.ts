import { useEffect, useRef } from 'react';

/** Time without wheel events after which the mouse wheel counts as stopped. */
const WHEEL_IDLE_MS = 150;
const UPWARD_KEYS: readonly string[] = ['ArrowUp', 'PageUp', 'Home'];

interface WheelMove {
  readonly deltaY: number;
}

interface KeyPress {
  readonly key: string;
  readonly repeat: boolean;
}

/**
 * Calls `onScrollUp` when the user presses a key or turns the mouse wheel to scroll up, but the list is already at its
 * top. This replaces pulling the list down with a finger.
 *
 * Returns event handlers for the view around the list. They have no effect on phones.
 */
export function useScrollUpAtTop(isAtTop: () => boolean, onScrollUp: () => void): object {
  const idleTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const hasScrolledUp = useRef(false);
  useEffect(() => () => clearTimeout(idleTimer.current), []);
  return {
    onWheel: ({ deltaY }: WheelMove) => {
      hasScrolledUp.current ||= deltaY < 0 && isAtTop();
      clearTimeout(idleTimer.current);
      idleTimer.current = setTimeout(() => {
        if (hasScrolledUp.current) onScrollUp();
        hasScrolledUp.current = false;
      }, WHEEL_IDLE_MS);
    },
    onKeyDown: ({ key, repeat }: KeyPress) => {
      if (!repeat && isAtTop() && UPWARD_KEYS.includes(key)) onScrollUp();
    },
  };
}
