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
import { shieldSecondTouch } from '../touchShield';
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
  slides?: boolean;
  /** How long it takes to appear and to go. */
  duration?: number;
  /** Places the content; it stands in the middle by default. */
  style?: StyleProp<ViewStyle>;
  /** A function gets the way from hidden (0) to shown (1), to move its content by. */
  children: ReactNode | ((shown: Animated.Value) => ReactNode);
}

/** Dims the screens and draws its content above them, until the caller clears `visible`. */
export function ModalLayer(props: ModalLayerProps) {
  const { visible, label, onDismiss, backdropColor = '#0000007F', slides, duration, style, children } = props;
  const { strings } = useDynamicsContext().language;
  const { present, shown } = useFade(visible, duration);
  // Callers clear what they show together with `visible`: on its way out the layer keeps it.
  const lastShown = useRef(children);
  if (visible) lastShown.current = children;
  // What is opened while the former still fades has nothing of its choices.
  const [opening, setOpening] = useState({ visible, count: 0 });
  if (opening.visible !== visible) setOpening({ visible, count: opening.count + Number(visible) });
  // The keyboard would cover the content. A field in there that asks for the focus brings it back.
  useLayoutEffect(() => {
    if (visible && !isBrowser) Keyboard.dismiss();
  }, [visible]);
  // The rest of a double tap is for neither a layer that has just come nor what lies beneath one that has gone.
  useLayoutEffect(() => {
    if (!visible) return undefined;
    shieldSecondTouch();
    return shieldSecondTouch;
  }, [visible]);
  if (!present) return null;
  const content = lastShown.current;
  return (
    <Overlay onBack={() => visible && onDismiss?.()} isLeaving={!visible}>
      <Animated.View
        style={[
          StyleSheet.absoluteFill,
          { opacity: slides ? 1 : shown, pointerEvents: visible ? 'auto' : 'none' },
        ]}
      >
        <Animated.View style={[StyleSheet.absoluteFill, slides && { opacity: shown }]}>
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
          <Fragment key={opening.count}>{typeof content === 'function' ? content(shown) : content}</Fragment>
          {onDismiss && phone.kind === 'ios' && !isBrowser && (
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
