import { useEffect, useRef } from 'react';

/** A wheel that has been silent for so long is at rest. */
const REST_MS = 150;
const UPWARD_KEYS: readonly string[] = ['ArrowUp', 'PageUp', 'Home'];

interface Turn {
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
export function useUpwardTurns(isAtTop: () => boolean, onTurn: () => void): object {
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isPulling = useRef(false);
  useEffect(() => () => clearTimeout(rest.current), []);
  return {
    onWheel: ({ deltaY }: Turn) => {
      isPulling.current ||= deltaY < 0 && isAtTop();
      clearTimeout(rest.current);
      rest.current = setTimeout(() => {
        if (isPulling.current) onTurn();
        isPulling.current = false;
      }, REST_MS);
    },
    onKeyDown: ({ key, repeat }: KeyPress) => {
      if (!repeat && isAtTop() && UPWARD_KEYS.includes(key)) onTurn();
    },
  };
}
