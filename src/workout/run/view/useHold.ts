import { useEffect, useRef } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { isBrowser } from '../../../app/widgets/isBrowser';

const LONG_PRESS_MS = 500;

/** On Android keys, switches and screen readers click without a touch, and can hold nothing. */
export const isBareClick = ({ nativeEvent }: GestureResponderEvent) =>
  !isBrowser && nativeEvent.touches === undefined;

/**
 * Tells a long press from a tap, and from a click that can't be held. A browser's own long press knows fingers only, this
 * one keys as well.
 */
export function useHold(onTap: () => void, onHold: () => void, onBareClick: () => void) {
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
    onPress: (event: GestureResponderEvent) => {
      if (isBareClick(event)) onBareClick();
      else if (!wasHeld.current) onTap();
    },
  };
}
