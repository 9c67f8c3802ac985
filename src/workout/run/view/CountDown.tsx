/*
 * Fills its parent with the accent colour and animates a single number in the middle. The number
 * doubles as the React key, so a new count remounts the inner component, which then begins with
 * fresh animated values and plays its effect from the start.
 */
import { useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { inTheMiddle } from '../../../app/theme/digits';
import { Text } from '../../../app/widgets/Text';

/** Covers everything until the workout begins. */
export function CountDown({ count }: { count: number }) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  return (
    <View style={[StyleSheet.absoluteFill, styles.layer, { backgroundColor: colorTheme.accentColor }]}>
      <Count key={count} count={count} />
    </View>
  );
}

/** Pops up, stands, and flies towards the user, within its second. */
function Count({ count }: { count: number }) {
  const { textTheme } = useDynamicsContext().theme.theme;
  const [scale] = useState(() => new Animated.Value(0));
  const [opacity] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const step = (value: Animated.Value, toValue: number, duration: number) =>
      Animated.timing(value, { toValue, duration, useNativeDriver: false });
    // Both tracks run for 1000 ms: 400 + 100 + 250 + 250 for the scale and 300 + 450 + 250 for the
    // opacity. That makes the fade-out coincide with the growth from 1 to 2, so a changed duration
    // in one track needs a matching change in the other.
    const flight = Animated.parallel([
      Animated.sequence([
        step(scale, 1.2, 400),
        step(scale, 1, 100),
        Animated.delay(250),
        step(scale, 2, 250),
      ]),
      Animated.sequence([step(opacity, 1, 300), Animated.delay(450), step(opacity, 0, 250)]),
    ]);
    flight.start();
    return () => flight.stop();
  }, [scale, opacity]);
  return (
    <Animated.View style={{ opacity, transform: [{ scale }] }}>
      <Text style={[textTheme.sportTimerTitle, inTheMiddle(textTheme.sportTimerTitle)]}>{count}</Text>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ layer: { alignItems: 'center', justifyContent: 'center' } });
