import { type ReactNode, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { height } from '../../platform/windowSize';
import { useDynamicsContext } from '../context/dynamics';
import { isMotionReduced } from './motion';
import { ModalLayer } from './overlay/ModalLayer';

interface SheetProps {
  visible: boolean;
  /** What it is about, for screen readers. */
  label?: string;
  /** A touch above the sheet, or the back key. Without it neither has an effect. */
  onDismiss?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Slides its content in from the bottom edge, above every screen, until the caller clears `visible`. */
export function Sheet({ visible, label, onDismiss, style, children }: SheetProps) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  const { bottom } = useSafeAreaInsets();
  const surface = { backgroundColor: colorTheme.dialogViewBackgroundColor, paddingBottom: bottom + 20 };
  const [ownHeight, setOwnHeight] = useState(height);
  const slides = !isMotionReduced();
  return (
    <ModalLayer
      visible={visible}
      label={label}
      onDismiss={onDismiss}
      slides={slides}
      duration={220}
      style={styles.place}
    >
      {(shown) => {
        const translateY = shown.interpolate({ inputRange: [0, 1], outputRange: [ownHeight, 0] });
        return (
          <Animated.View
            onLayout={({ nativeEvent }) => setOwnHeight(nativeEvent.layout.height)}
            style={[styles.sheet, surface, style, slides && { transform: [{ translateY }] }]}
          >
            {children}
          </Animated.View>
        );
      }}
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  place: { justifyContent: 'flex-end' },
  sheet: { width: '100%', paddingTop: 24, borderTopLeftRadius: 20, borderTopRightRadius: 20 },
});
