/*
 * Draws a row of dots through which a wave of brightness and size runs in an endless loop. A
 * single `Animated.Value` goes linearly from 0 to 1 in each period, and each dot maps this shared
 * progress to its own opacity and scale, using its input range from `getDotInputRanges`. The row
 * is hidden from screen readers.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import type { DotWave } from '../theme/animations';
import { isBrowser } from './isBrowser';

export interface ConnectingAnimationProps {
  dotWave: DotWave;
  /** False to pause the animation while its screen isn't visible. */
  playing?: boolean;
}

const MIN_OPACITY = 0.35;

export function ConnectingAnimation({ dotWave, playing = true }: ConnectingAnimationProps) {
  const { periodMs, color } = dotWave;
  const [waveProgress] = useState(() => new Animated.Value(0));

  useEffect(() => {
    if (!playing) return;
    // A pause stops the loop midway, so the wave starts again from outside the row when it
    // resumes.
    waveProgress.setValue(0);
    const animationConfig = {
      toValue: 1,
      duration: periodMs,
      easing: Easing.linear,
      useNativeDriver: !isBrowser,
    };
    const wave = Animated.loop(Animated.timing(waveProgress, animationConfig));
    wave.start();
    return () => wave.stop();
  }, [waveProgress, periodMs, playing]);

  return (
    <View style={styles.row} accessibilityElementsHidden importantForAccessibility="no-hide-descendants">
      {getDotInputRanges(dotWave).map((inputRange) => {
        const outputRange = [MIN_OPACITY, 1, MIN_OPACITY];
        // Clamping keeps a dot at `MIN_OPACITY` before the wave reaches it and after it has left.
        // Without it, the values would continue along the slope and fall below that.
        const brightness = waveProgress.interpolate({ inputRange, outputRange, extrapolate: 'clamp' });
        const dotStyle = { backgroundColor: color, opacity: brightness, transform: [{ scale: brightness }] };
        return <Animated.View key={inputRange[0]} style={[styles.dot, dotStyle]} />;
      })}
    </View>
  );
}

/**
 * Returns the times at which the wave reaches, crosses and leaves each dot, from 0 to 1. It starts and ends outside the
 * row, so that the loop has no visible jump.
 */
function getDotInputRanges({ dotCount, spread }: DotWave): number[][] {
  // With 5 dots and a spread of 2, the distance is 4 + 4 = 8. The first dot then gets 0, 0.25 and
  // 0.5, and the last one 0.5, 0.75 and 1.
  const waveDistance = dotCount - 1 + 2 * spread;
  return Array.from({ length: dotCount }, (_, dotIndex) =>
    [dotIndex, dotIndex + spread, dotIndex + 2 * spread].map((position) => position / waveDistance),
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
