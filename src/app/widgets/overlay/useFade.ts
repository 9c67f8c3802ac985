import { useEffect, useState } from 'react';
import { Animated } from 'react-native';
import { isBrowser } from '../isBrowser';

export const FADE_MS = 160;

/**
 * Animates `progress` from 0 to 1 when something appears, and back when it disappears. `isPresent` stays true until it
 * has faded out, so that the caller keeps rendering it.
 */
export function useFade(visible: boolean, duration = FADE_MS) {
  const [progress] = useState(() => new Animated.Value(0));
  const [isPresent, setIsPresent] = useState(visible);
  if (visible && !isPresent) setIsPresent(true);

  useEffect(() => {
    const animation = Animated.timing(progress, {
      toValue: visible ? 1 : 0,
      duration,
      useNativeDriver: !isBrowser,
    });
    animation.start(({ finished }) => {
      if (finished && !visible) setIsPresent(false);
    });
    return () => animation.stop();
  }, [visible, duration, progress]);

  return { isPresent, progress };
}
