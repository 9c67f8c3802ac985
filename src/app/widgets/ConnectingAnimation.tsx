import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import type { DotWave } from '../theme/animations';
import { isBrowser } from './isBrowser';

export interface ConnectingAnimationProps {
  source: DotWave;
  /** Pauses the wave while its screen is out of sight. */
  playing?: boolean;
}

const DIMMED = 0.35;

export function ConnectingAnimation({ source, playing = true }: ConnectingAnimationProps) {
  const { period, color } = source;
  const [crest] = useState(() => new Animated.Value(0));

  useEffect(() => {
    if (!playing) return;
    crest.setValue(0);
    const run = { toValue: 1, duration: period, easing: Easing.linear, useNativeDriver: !isBrowser };
    const wave = Animated.loop(Animated.timing(crest, run));
    wave.start();
    return () => wave.stop();
  }, [crest, period, playing]);

  return (
    <View style={styles.row} accessibilityElementsHidden importantForAccessibility="no-hide-descendants">
      {litTimes(source).map((inputRange) => {
        const outputRange = [DIMMED, 1, DIMMED];
        const light = crest.interpolate({ inputRange, outputRange, extrapolate: 'clamp' });
        const look = { backgroundColor: color, opacity: light, transform: [{ scale: light }] };
        return <Animated.View key={inputRange[0]} style={[styles.dot, look]} />;
      })}
    </View>
  );
}

/** When the wave reaches, crosses and leaves each dot: it starts and ends beyond the row, so the loop shows no seam. */
function litTimes({ dots, reach }: DotWave): number[][] {
  const way = dots - 1 + 2 * reach;
  return Array.from({ length: dots }, (_, dot) =>
    [dot, dot + reach, dot + 2 * reach].map((place) => place / way),
  );
}

const styles = StyleSheet.create({
  row: {
    width: '100%',
    maxWidth: 170,
    height: 24,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  dot: { width: 9, height: 9, borderRadius: 4.5 },
});
