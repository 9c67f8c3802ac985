import { type ReactNode, useState } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { isBrowser } from './isBrowser';
import { blockRestOfTouch } from './touchBlocker';

interface TouchDownButtonProps {
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
  pressedOpacity?: number;
  accessible?: boolean;
  testID?: string;
  children?: ReactNode;
}

/**
 * A button that reacts as soon as the finger touches it. React Native's `onPressIn` comes late, and misses quick taps
 * in browsers.
 */
export function TouchDownButton({
  onPress,
  style,
  pressedOpacity = 1,
  accessible = true,
  testID,
  children,
}: TouchDownButtonProps) {
  const [isPressed, setPressed] = useState(false);
  const startPress = () => {
    setPressed(true);
    blockRestOfTouch();
    onPress();
  };
  const endPress = () => setPressed(false);
  const handleKeyDown = (event: { key: string; preventDefault(): void }) => {
    if (event.key !== 'Enter' && event.key !== ' ') return;
    event.preventDefault();
    onPress();
  };
  const touchProps = isBrowser
    ? {
        onPointerDown: startPress,
        onPointerUp: endPress,
        onPointerLeave: endPress,
        // Handle clicks without pointer events, too. Screen readers send them.
        onClick: ({ detail }: { detail: number }) => detail === 0 && onPress(),
        onKeyDown: handleKeyDown,
      }
    : {
        onTouchStart: startPress,
        onTouchEnd: endPress,
        onTouchCancel: endPress,
        onAccessibilityTap: onPress,
        // Handle clicks, too. On Android, keyboards, switch devices and screen readers send them instead of touches.
        focusable: accessible,
        onClick: () => onPress(),
      };
  return (
    <View
      testID={testID}
      accessible={accessible}
      accessibilityRole={accessible ? 'button' : undefined}
      style={[style, isPressed && { opacity: pressedOpacity }]}
      {...touchProps}
    >
      {children}
    </View>
  );
}
