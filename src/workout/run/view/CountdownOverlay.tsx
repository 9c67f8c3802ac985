/*
 * Lays an accent-coloured layer over its parent and shows the current count centred on it. Keying
 * the inner component by the count replaces it whenever the number changes; without the key, the
 * effect would not run again and later numbers would stay invisible at the end state of the first.
 */
import { useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { centerDigits } from '../../../app/theme/digits';
import { Text } from '../../../app/widgets/Text';

/** Covers the screen until the workout starts. */
export function CountdownOverlay({ count }: { count: number }) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  return (
    <View style={[StyleSheet.absoluteFill, styles.layer, { backgroundColor: colorTheme.accentColor }]}>
      <CountdownNumber key={count} count={count} />
    </View>
  );
}

/** Each number grows, stays for a moment, and then grows and fades out, all within one second. */
function CountdownNumber({ count }: { count: number }) {
  const { textTheme } = useDynamicsContext().theme.theme;
  // The initializer function runs on mount and the value is kept for later renders, so a re-render
  // doesn't throw the animation back to 0.
  const [scale] = useState(() => new Animated.Value(0));
  const [opacity] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const animateTo = (value: Animated.Value, toValue: number, duration: number) =>
      Animated.timing(value, { toValue, duration, useNativeDriver: false });
    // The opacity holds at 1 from 300 to 750 ms, and the scale starts its last growth at 400 + 100
    // + 250 = 750 ms, so growing and fading begin and end together.
    const animation = Animated.parallel([
      Animated.sequence([
        animateTo(scale, 1.2, 400),
        animateTo(scale, 1, 100),
        Animated.delay(250),
        animateTo(scale, 2, 250),
      ]),
      Animated.sequence([animateTo(opacity, 1, 300), Animated.delay(450), animateTo(opacity, 0, 250)]),
    ]);
    animation.start();
    return () => animation.stop();
  }, [scale, opacity]);
  return (
    <Animated.View style={{ opacity, transform: [{ scale }] }}>
      <Text style={[textTheme.sportTimerTitle, centerDigits(textTheme.sportTimerTitle)]}>{count}</Text>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ layer: { alignItems: 'center', justifyContent: 'center' } });
