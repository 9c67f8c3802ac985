/*
 * Shows the stop button and draws a ring around it while the press lasts. The pressed state
 * belongs to the parent: touches go out through the two callbacks, come back as isPressed, and
 * that prop drives the ring. A full ring triggers nothing here, so acting on the completed hold is
 * up to the owner of the callbacks.
 */
import { useEffect, useState } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { END_PRESS_MS } from '../ExerciseDuration';
import { isBareClick } from './useHold';

const FRAME_MS = 16;
const RING = { width: 4, color: '#d71921' };

interface HoldToEndProps {
  size: number;
  disabled: boolean;
  isPressed: boolean;
  onPressIn: () => void;
  onPressOut: () => void;
}

/** Ends a workout, but never by a touch in passing: a ring fills up while the button is held. */
export function HoldToEnd({ size, disabled, isPressed, onPressIn, onPressOut }: HoldToEndProps) {
  const { theme, language } = useDynamicsContext();
  const filled = useRing(isPressed);
  // The picture shrinks by 7 on either side as soon as the ring appears, which leaves room for its
  // stroke of 4.
  const pictureSize = filled > 0 ? size - 14 : size;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={language.strings('end_the_movement')}
      disabled={disabled}
      onPressIn={onPressIn}
      onPressOut={onPressOut}
      // A click counts as the hold, and the next one takes it back.
      onPress={(event) => isBareClick(event) && (isPressed ? onPressOut : onPressIn)()}
      style={[styles.button, { width: size, height: size }]}
    >
      <Image
        source={theme.theme.imageTheme.exerciseStop}
        style={{ width: pictureSize, height: pictureSize }}
      />
      {filled > 0 && <Ring size={size} filled={filled} />}
    </Pressable>
  );
}

/** From 0 to 1 since the press began. */
function useRing(isPressed: boolean): number {
  const [filled, setFilled] = useState(0);
  useEffect(() => {
    if (!isPressed) return undefined;
    const start = Date.now();
    // The fraction comes from the clock and not from counting ticks, so delayed ticks make the
    // ring jump but not lag behind. It stays at 1 once END_PRESS_MS has passed.
    const timer = setInterval(() => setFilled(Math.min(1, (Date.now() - start) / END_PRESS_MS)), FRAME_MS);
    return () => {
      clearInterval(timer);
      // Runs when the press ends, which hides the ring and lets the next press start empty.
      setFilled(0);
    };
  }, [isPressed]);
  return filled;
}

function Ring({ size, filled }: { size: number; filled: number }) {
  // A stroke is centred on its circle, so half its width lies outside the radius. For a size of
  // 100 the radius is 48 and the outer edge lands exactly on 50.
  const radius = (size - RING.width) / 2;
  // One dash covers the whole circle and is shifted back by the unfilled part: at 0.25, three
  // quarters of the length are hidden.
  const length = 2 * Math.PI * radius;
  return (
    <View style={[StyleSheet.absoluteFill, styles.ring]}>
      <Svg width={size} height={size}>
        <Circle
          cx={size / 2}
          cy={size / 2}
          r={radius}
          fill="none"
          stroke={RING.color}
          strokeWidth={RING.width}
          strokeLinecap="round"
          strokeDasharray={[length, length]}
          strokeDashoffset={length * (1 - filled)}
        />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center' },
  // The ring begins at the top.
  ring: { transform: [{ rotate: '-90deg' }], pointerEvents: 'none' },
});
