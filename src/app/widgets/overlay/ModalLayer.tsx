import { type ReactNode, useRef } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { TouchDownButton } from '../TouchDownButton';
import { Overlay } from './Overlay';
import { useFade } from './useFade';

interface ModalLayerProps {
  visible: boolean;
  /** A touch beside the content, or the back key. Without it neither has an effect. */
  onDismiss?: () => void;
  backdropColor?: string;
  /** Places the content; it stands in the middle by default. */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Dims the screens and draws its content above them, until the caller clears `visible`. */
export function ModalLayer({
  visible,
  onDismiss,
  backdropColor = '#0000004C',
  style,
  children,
}: ModalLayerProps) {
  const { present, shown } = useFade(visible);
  const lastShown = useRef(children);
  if (visible) lastShown.current = children;
  if (!present) return null;
  return (
    <Overlay onBack={() => visible && onDismiss?.()}>
      <Animated.View
        style={[StyleSheet.absoluteFill, { opacity: shown, pointerEvents: visible ? 'auto' : 'none' }]}
      >
        <TouchDownButton
          accessible={false}
          onPress={() => onDismiss?.()}
          style={[StyleSheet.absoluteFill, { backgroundColor: backdropColor }]}
        />
        <View style={[styles.content, style]}>{lastShown.current}</View>
      </Animated.View>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  content: { flex: 1, alignItems: 'center', justifyContent: 'center', pointerEvents: 'box-none' },
});
