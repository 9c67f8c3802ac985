import { useEffect, useRef } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { isBrowser } from '../../../app/widgets/isBrowser';

const LONG_PRESS_MS = 500;

/** Returns whether a press comes from a key, a switch or a screen reader on Android. These can't hold a button. */
export const isClickWithoutTouch = ({ nativeEvent }: GestureResponderEvent) =>
  !isBrowser && nativeEvent.touches === undefined;

/**
 * Distinguishes a long press from a tap, and from a click that can't be held. React Native's long press only works with
 * fingers in a browser, this one also with keys.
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
