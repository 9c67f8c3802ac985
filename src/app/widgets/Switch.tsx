/*
 * Draws a track with a knob that slides between two positions, and keeps no on/off state of its
 * own. A tap hands the opposite of `value` to the caller. When the caller renders the switch with
 * that value, the colours change at once and an effect moves the knob.
 */
import { useEffect, useState } from 'react';
import { Animated, Pressable, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { isMotionReduced } from './motion';

export interface SwitchProps {
  value?: boolean;
  onValueChange?: (value: boolean) => void;
  disabled?: boolean;
  /** Says what the switch controls. */
  accessibilityLabel?: string;
}

/**
 * Left edges of the knob. 17 + 16 = 33 leaves a margin of 2 in the track of 35, the same as on the
 * off side, so these numbers depend on both widths.
 */
const KNOB_OFF_X = 2;
const KNOB_ON_X = 17;

/** Shows `value` and reports taps. The switch moves only when the caller passes another value. */
export function Switch({ value = false, onValueChange, disabled, accessibilityLabel }: SwitchProps) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  // Starts at the off position even if `value` is true. The effect then moves the knob after the
  // first render.
  const [knobX] = useState(() => new Animated.Value(KNOB_OFF_X));
  useEffect(() => {
    // The spring runs in JavaScript, because the native driver can't animate `left`.
    const toValue = value ? KNOB_ON_X : KNOB_OFF_X;
    if (isMotionReduced()) knobX.setValue(toValue);
    else Animated.spring(knobX, { toValue, useNativeDriver: false }).start();
  }, [value, knobX]);

  const toggleSwitch = () => onValueChange?.(!value);
  const trackColor = value ? '#FB471F' : colorTheme.switchBackgroundOffColor;
  const knobColor = value ? '#F2F0F4' : colorTheme.switchToggleOffColor;
  return (
    <Pressable
      accessibilityRole="switch"
      aria-checked={value}
      accessibilityLabel={accessibilityLabel}
      disabled={disabled}
      onPress={toggleSwitch}
      hitSlop={10}
      style={[styles.track, { backgroundColor: trackColor }]}
    >
      <Animated.View style={[styles.knob, { left: knobX, backgroundColor: knobColor }]} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  track: { width: 35, height: 20, borderRadius: 25 },
  knob: { position: 'absolute', top: 2, width: 16, height: 16, borderRadius: 8 },
});
