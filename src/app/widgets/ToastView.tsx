import { useContext, useEffect, useState } from 'react';
import {
  AccessibilityInfo,
  Animated,
  Keyboard,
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
import { getFocusedField } from './TextInput';

/**
 * A positive number is the distance from the top edge of the screen, a negative one the distance from the bottom edge.
 */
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

const FADE_MS = 150;
const EDGE_MARGIN = 20;

export function ToastView(props: ToastViewProps) {
  const { text, duration, hideOnPress, onHide, position = 'bottom', containerStyle, textStyle } = props;
  const [opacity] = useState(() => new Animated.Value(0));
  const [keyboardTop] = useState(getKeyboardTop);
  const insets = useContext(SafeAreaInsetsContext);

  useEffect(() => {
    const fadeTo = (toValue: number) =>
      Animated.timing(opacity, { toValue, duration: FADE_MS, useNativeDriver: !isBrowser });
    const animation = Animated.sequence([fadeTo(1), Animated.delay(duration - 2 * FADE_MS), fadeTo(0)]);
    animation.start();
    return () => animation.stop();
  }, [opacity, duration]);

  useEffect(() => {
    // Read the text aloud, because iOS doesn't support live regions.
    if (phone.os === 'ios' && !isBrowser) AccessibilityInfo.announceForAccessibility(text);
  }, [text]);

  return (
    <View
      style={[
        StyleSheet.absoluteFill,
        styles.frame,
        { maxHeight: keyboardTop },
        getPositionStyle(position, insets?.top ?? 0),
      ]}
    >
      <Animated.View style={[containerStyle, { opacity }]} accessibilityLiveRegion="polite">
        <Pressable disabled={!hideOnPress} onPress={onHide}>
          <Text style={[styles.text, textStyle]}>{text}</Text>
        </Pressable>
      </Animated.View>
    </View>
  );
}

/** Returns the distance from the top edge of the screen to the keyboard. Returns undefined if the keyboard is closed. */
function getKeyboardTop(): number | undefined {
  // Browsers don't report the keyboard. While it's closing, phones still report it, but no field has the focus any more.
  if (isBrowser || !getFocusedField()) return undefined;
  // With the setting "Prefer Cross-Fade Transitions", iPhones report 0 for a closed keyboard.
  return Keyboard.metrics()?.screenY || undefined;
}

function getPositionStyle(position: ToastPosition, topInset: number): ViewStyle {
  if (position === 'center') return { justifyContent: 'center' };
  if (position === 'bottom') return { justifyContent: 'flex-end' };
  if (position === 'top') return { paddingTop: topInset + EDGE_MARGIN };
  return position < 0 ? { justifyContent: 'flex-end', paddingBottom: -position } : { paddingTop: position };
}

const styles = StyleSheet.create({
  frame: { alignItems: 'center', pointerEvents: 'box-none' },
  text: { textAlign: 'center' },
});
