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
  /** Describes the content for screen readers. */
  label?: string;
  /** Called when the user taps next to the content or presses the back key. Without it, both have no effect. */
  onDismiss?: () => void;
  backdropColor?: ColorValue;
  /** Whether the content has its own slide animation. Only the backdrop fades then. By default, both fade together. */
  hasSlideAnimation?: boolean;
  /** Duration of the animations, in milliseconds. */
  duration?: number;
  /** Style of the layout around the content, which is centred by default. */
  style?: StyleProp<ViewStyle>;
  /** A function gets the animation's progress, from hidden (0) to visible (1). */
  children: ReactNode | ((progress: Animated.Value) => ReactNode);
}

/** Shows its content above all screens, which are dimmed. The caller closes it by setting `visible` to false. */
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
  // Callers often clear the content together with `visible`. Keep showing the previous content while the layer fades
  // out.
  const lastContent = useRef(children);
  if (visible) lastContent.current = children;
  // Count how often the layer has been opened. The count is the key of the content, so that the content starts with new
  // state each time.
  const [openCount, setOpenCount] = useState(0);
  const [wasVisible, setWasVisible] = useState(visible);
  if (visible !== wasVisible) {
    setWasVisible(visible);
    if (visible) setOpenCount(openCount + 1);
  }
  // The keyboard would cover the content. It opens again if a text field in the content takes the focus.
  useLayoutEffect(() => {
    if (visible && !isBrowser) Keyboard.dismiss();
  }, [visible]);
  // Ignore the second tap of a double tap, so that it hits neither a layer that has just opened nor the content under
  // one that has just closed.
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
          <Fragment key={openCount}>{typeof content === 'function' ? content(progress) : content}</Fragment>
          {onDismiss && phone.os === 'ios' && !isBrowser && (
            // The only way for users of a screen reader to close the layer, because iPhones have no back key.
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
