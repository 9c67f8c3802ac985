import { useEffect, useState } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { HOLD_TO_END_MS } from '../ExerciseDuration';
import { isClickWithoutTouch } from './useLongPress';

const FRAME_MS = 16;
const RING_STYLE = { width: 4, color: '#d71921' };

interface HoldToEndButtonProps {
  size: number;
  disabled: boolean;
  isPressed: boolean;
  onPressIn: () => void;
  onPressOut: () => void;
}

/**
 * Ends a workout when it's held, to avoid ending it by accident. A ring shows how long the user still has to hold it.
 */
export function HoldToEndButton({ size, disabled, isPressed, onPressIn, onPressOut }: HoldToEndButtonProps) {
  const { theme, language } = useDynamicsContext();
  const progress = useHoldProgress(isPressed);
  const imageSize = progress > 0 ? size - 14 : size;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={language.strings('end_the_movement')}
      disabled={disabled}
      onPressIn={onPressIn}
      onPressOut={onPressOut}
      // A click without a touch, for example by a screen reader, starts holding the button. Another click stops it.
      onPress={(event) => isClickWithoutTouch(event) && (isPressed ? onPressOut : onPressIn)()}
      style={[styles.button, { width: size, height: size }]}
    >
      <Image source={theme.theme.imageTheme.exerciseStop} style={{ width: imageSize, height: imageSize }} />
      {progress > 0 && <ProgressRing size={size} progress={progress} />}
    </Pressable>
  );
}

/** Returns the progress of the long press, from 0 to 1. */
function useHoldProgress(isPressed: boolean): number {
  const [progress, setProgress] = useState(0);
  useEffect(() => {
    if (!isPressed) return undefined;
    const start = Date.now();
    const timer = setInterval(
      () => setProgress(Math.min(1, (Date.now() - start) / HOLD_TO_END_MS)),
      FRAME_MS,
    );
    return () => {
      clearInterval(timer);
      setProgress(0);
    };
  }, [isPressed]);
  return progress;
}

function ProgressRing({ size, progress }: { size: number; progress: number }) {
  const radius = (size - RING_STYLE.width) / 2;
  const circumference = 2 * Math.PI * radius;
  return (
    <View style={[StyleSheet.absoluteFill, styles.ring]}>
      <Svg width={size} height={size}>
        <Circle
          cx={size / 2}
          cy={size / 2}
          r={radius}
          fill="none"
          stroke={RING_STYLE.color}
          strokeWidth={RING_STYLE.width}
          strokeLinecap="round"
          strokeDasharray={[circumference, circumference]}
          strokeDashoffset={circumference * (1 - progress)}
        />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center' },
  // Start the ring at the top.
  ring: { transform: [{ rotate: '-90deg' }], pointerEvents: 'none' },
});
