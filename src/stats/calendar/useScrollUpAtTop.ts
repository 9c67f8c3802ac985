import { useEffect, useRef } from 'react';

/** A wheel that has been silent for so long is at rest. */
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
 * What a pull is to a finger: a key, or a turn of the wheel that has come to rest, at the top of a list. The answer is
 * for the view around the list; phones take no notice of it.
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
