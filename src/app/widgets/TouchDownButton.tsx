import { type ReactNode, useState } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { isBrowser } from './isBrowser';
import { shieldRestOfTouch } from './touchShield';

interface TouchDownButtonProps {
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
  pressedOpacity?: number;
  accessible?: boolean;
  testID?: string;
  children?: ReactNode;
}

/** Acts the moment the finger lands on it. The toolkit's press-in comes late and misses quick taps in browsers. */
export function TouchDownButton({
  onPress,
  style,
  pressedOpacity = 1,
  accessible = true,
  testID,
  children,
}: TouchDownButtonProps) {
  const [isPressed, setPressed] = useState(false);
  const press = () => {
    setPressed(true);
    shieldRestOfTouch();
    onPress();
  };
  const release = () => setPressed(false);
  const pressKey = (event: { key: string; preventDefault(): void }) => {
    if (event.key !== 'Enter' && event.key !== ' ') return;
    event.preventDefault();
    onPress();
  };
  const touches = isBrowser
    ? {
        onPointerDown: press,
        onPointerUp: release,
        onPointerLeave: release,
        // A screen reader clicks without a pointer.
        onClick: ({ detail }: { detail: number }) => detail === 0 && onPress(),
        onKeyDown: pressKey,
      }
    : {
        onTouchStart: press,
        onTouchEnd: release,
        onTouchCancel: release,
        onAccessibilityTap: onPress,
        // On Android keys, switches and screen readers click, and fingers don't.
        focusable: accessible,
        onClick: () => onPress(),
      };
  return (
    <View
      testID={testID}
      accessible={accessible}
      accessibilityRole={accessible ? 'button' : undefined}
      style={[style, isPressed && { opacity: pressedOpacity }]}
      {...touches}
    >
      {children}
    </View>
  );
}
