import { useEffect, useRef } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { isBrowser } from '../../../app/widgets/isBrowser';

const LONG_PRESS_MS = 500;

/** On Android keys, switches and screen readers click without a touch, and can hold nothing. */
export const isClickWithoutTouch = ({ nativeEvent }: GestureResponderEvent) =>
  !isBrowser && nativeEvent.touches === undefined;

/**
 * Tells a long press from a tap, and from a click that can't be held. A browser's own long press knows fingers only, this
 * one keys as well.
 */
export function useLongPress(onTap: () => void, onLongPress: () => void, onClickWithoutTouch: () => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const wasLongPress = useRef(false);
  useEffect(() => () => clearTimeout(timer.current), []);
  return {
    onPressIn: () => {
      wasLongPress.current = false;
      timer.current = setTimeout(() => {
        wasLongPress.current = true;
        onLongPress();
      }, LONG_PRESS_MS);
    },
    onPressOut: () => clearTimeout(timer.current),
    onPress: (event: GestureResponderEvent) => {
      if (isClickWithoutTouch(event)) onClickWithoutTouch();
      else if (!wasLongPress.current) onTap();
    },
  };
}
