import { useContext, useEffect, useState } from 'react';
import {
  AccessibilityInfo,
  Animated,
  Pressable,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { phone } from '../../platform/phone';
import { isBrowser } from './isBrowser';
import { Text } from './Text';

/** A number is the distance from the top edge of the screen, a negative one that from the bottom edge. */
export type ToastPosition = 'top' | 'center' | 'bottom' | number;

interface ToastViewProps {
  text: string;
  duration: number;
  hideOnPress: boolean;
  onHide: () => void;
  position?: ToastPosition;
  containerStyle: ViewStyle;
  textStyle: TextStyle;
}

const fade = 150;
const edgeGap = 20;

export function ToastView(props: ToastViewProps) {
  const { text, duration, hideOnPress, onHide, position = 'bottom', containerStyle, textStyle } = props;
  const [opacity] = useState(() => new Animated.Value(0));
  const insets = useContext(SafeAreaInsetsContext);

  useEffect(() => {
    const to = (toValue: number) =>
      Animated.timing(opacity, { toValue, duration: fade, useNativeDriver: !isBrowser });
    const animation = Animated.sequence([to(1), Animated.delay(duration - 2 * fade), to(0)]);
    animation.start();
    return () => animation.stop();
  }, [opacity, duration]);

  useEffect(() => {
    // It knows no live regions.
    if (phone.kind === 'ios' && !isBrowser) AccessibilityInfo.announceForAccessibility(text);
  }, [text]);

  return (
    <View style={[StyleSheet.absoluteFill, styles.frame, placeFor(position, insets?.top ?? 0)]}>
      <Animated.View style={[containerStyle, { opacity }]} accessibilityLiveRegion="polite">
        <Pressable disabled={!hideOnPress} onPress={onHide}>
          <Text style={[styles.text, textStyle]}>{text}</Text>
        </Pressable>
      </Animated.View>
    </View>
  );
}

function placeFor(position: ToastPosition, topInset: number): ViewStyle {
  if (position === 'center') return { justifyContent: 'center' };
  if (position === 'bottom') return { justifyContent: 'flex-end' };
  if (position === 'top') return { paddingTop: topInset + edgeGap };
  return position < 0 ? { justifyContent: 'flex-end', paddingBottom: -position } : { paddingTop: position };
}

const styles = StyleSheet.create({
  frame: { alignItems: 'center', pointerEvents: 'box-none' },
  text: { textAlign: 'center' },
});
