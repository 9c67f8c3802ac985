import { type ReactNode, useEffect, useState } from 'react';
import { Animated, type StyleProp, type ViewStyle } from 'react-native';
import { isBrowser } from '../app/widgets/isBrowser';

interface FadeWhileLoadingProps {
  /** Whether the content still belongs to the previous day or period. */
  isLoading: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Fades its content while new data is loading. The fade is slow enough that quick responses don't cause flicker. */
export function FadeWhileLoading({ isLoading, style, children }: FadeWhileLoadingProps) {
  const toValue = isLoading ? 0.3 : 1;
  const [opacity] = useState(() => new Animated.Value(toValue));
  useEffect(() => {
    Animated.timing(opacity, { toValue, duration: 200, useNativeDriver: !isBrowser }).start();
  }, [opacity, toValue]);
  return <Animated.View style={[style, { opacity }]}>{children}</Animated.View>;
}
