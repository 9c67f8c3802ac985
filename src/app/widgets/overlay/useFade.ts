import { useEffect, useState } from 'react';
import { Animated } from 'react-native';
import { isBrowser } from '../isBrowser';

export const fadeDuration = 160;

/**
 * Runs `shown` from 0 to 1 when something appears and back when it goes. `present` stays true until it has
 * gone, so that it can be drawn on its way out.
 */
export function useFade(visible: boolean, duration = fadeDuration) {
  const [shown] = useState(() => new Animated.Value(0));
  const [present, setPresent] = useState(visible);
  if (visible && !present) setPresent(true);

  useEffect(() => {
    const animation = Animated.timing(shown, {
      toValue: visible ? 1 : 0,
      duration,
      useNativeDriver: !isBrowser,
    });
    animation.start(({ finished }) => {
      if (finished && !visible) setPresent(false);
    });
    return () => animation.stop();
  }, [visible, duration, shown]);

  return { present, shown };
}
