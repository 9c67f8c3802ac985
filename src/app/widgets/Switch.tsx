import { useEffect, useState } from 'react';
import { Animated, Pressable, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../context/dynamics';
import { isMotionReduced } from './motion';

export interface SwitchProps {
  value?: boolean;
  onValueChange?: (value: boolean) => void;
  disabled?: boolean;
  /** What it switches. */
  accessibilityLabel?: string;
}

const offPosition = 2;
const onPosition = 17;

/** Shows what `value` says and reports taps. It changes only when the caller draws it with another value. */
export function Switch({ value = false, onValueChange, disabled, accessibilityLabel }: SwitchProps) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  const [toggerPostion] = useState(() => new Animated.Value(offPosition));
  useEffect(() => {
    const toValue = value ? onPosition : offPosition;
    if (isMotionReduced()) toggerPostion.setValue(toValue);
    else Animated.spring(toggerPostion, { toValue, useNativeDriver: false }).start();
  }, [value, toggerPostion]);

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
      <Animated.View style={[styles.knob, { left: toggerPostion, backgroundColor: knobColor }]} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  track: { width: 35, height: 20, borderRadius: 25 },
  knob: { position: 'absolute', top: 2, width: 16, height: 16, borderRadius: 8 },
});
