import { Fragment, type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import {
  Animated,
  type ColorValue,
  Keyboard,
  KeyboardAvoidingView,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { phone } from '../../../platform/phone';
import { useDynamicsContext } from '../../context/dynamics';
import { isBrowser } from '../isBrowser';
import { TouchDownButton } from '../TouchDownButton';
import { blockSecondTap } from '../touchBlocker';
import { Overlay } from './Overlay';
import { useFade } from './useFade';

interface ModalLayerProps {
  visible: boolean;
  /** What it is about, for screen readers. */
  label?: string;
  /** A touch beside the content, or the back key. Without it neither has an effect. */
  onDismiss?: () => void;
  backdropColor?: ColorValue;
  /** The content comes as solid as it is, by a movement of its own. Otherwise all fades as one. */
  hasSlideAnimation?: boolean;
  /** How long it takes to appear and to go. */
  duration?: number;
  /** Places the content; it stands in the middle by default. */
  style?: StyleProp<ViewStyle>;
  /** A function gets the way from hidden (0) to shown (1), to move its content by. */
  children: ReactNode | ((progress: Animated.Value) => ReactNode);
}

/** Dims the screens and draws its content above them, until the caller clears `visible`. */
export function ModalLayer(props: ModalLayerProps) {
  const {
    visible,
    label,
    onDismiss,
    backdropColor = '#0000007F',
    hasSlideAnimation,
    duration,
    style,
    children,
  } = props;
  const { strings } = useDynamicsContext().language;
  const { isPresent, progress } = useFade(visible, duration);
  // Callers clear what they show together with `visible`: on its way out the layer keeps it.
  const lastContent = useRef(children);
  if (visible) lastContent.current = children;
  // What is opened while the former still fades has nothing of its choices.
  const [open, setOpen] = useState({ visible, count: 0 });
  if (open.visible !== visible) setOpen({ visible, count: open.count + Number(visible) });
  // The keyboard would cover the content. A field in there that asks for the focus brings it back.
  useLayoutEffect(() => {
    if (visible && !isBrowser) Keyboard.dismiss();
  }, [visible]);
  // The rest of a double tap is for neither a layer that has just come nor what lies beneath one that has gone.
  useLayoutEffect(() => {
    if (!visible) return undefined;
    blockSecondTap();
    return blockSecondTap;
  }, [visible]);
  if (!isPresent) return null;
  const content = lastContent.current;
  return (
    <Overlay onBack={() => visible && onDismiss?.()} isClosing={!visible}>
      <Animated.View
        style={[
          StyleSheet.absoluteFill,
          { opacity: hasSlideAnimation ? 1 : progress, pointerEvents: visible ? 'auto' : 'none' },
        ]}
      >
        <Animated.View style={[StyleSheet.absoluteFill, hasSlideAnimation && { opacity: progress }]}>
          <TouchDownButton
            testID="backdrop"
            accessible={false}
            onPress={() => onDismiss?.()}
            style={[StyleSheet.absoluteFill, { backgroundColor: backdropColor }]}
          />
        </Animated.View>
        <KeyboardAvoidingView
          role="dialog"
          aria-modal
          aria-label={label}
          tabIndex={-1}
          onAccessibilityEscape={onDismiss}
          behavior="padding"
          style={[styles.content, style]}
        >
          <Fragment key={open.count}>{typeof content === 'function' ? content(progress) : content}</Fragment>
          {onDismiss && phone.os === 'ios' && !isBrowser && (
            // A screen reader's only way out where the phone has no back key.
            <View
              accessible
              accessibilityRole="button"
              accessibilityLabel={strings('cancel')}
              onAccessibilityTap={onDismiss}
              style={styles.cancel}
            />
          )}
        </KeyboardAvoidingView>
      </Animated.View>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  cancel: { position: 'absolute', bottom: 0, width: 1, height: 1 },
  content: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'box-none',
  },
});
