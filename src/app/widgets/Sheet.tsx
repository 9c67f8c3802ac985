import { type ReactNode, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { WINDOW_HEIGHT } from '../../platform/windowSize';
import { useDynamicsContext } from '../context/dynamics';
import { isMotionReduced } from './motion';
import { ModalLayer } from './overlay/ModalLayer';

interface SheetProps {
  visible: boolean;
  /** Describes the sheet for screen readers. */
  label?: string;
  /** Called when the user taps above the sheet or presses the back key. Without it, both have no effect. */
  onDismiss?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * Slides its content in from the bottom edge, above all screens. The caller closes it by setting `visible` to false.
 */
export function Sheet({ visible, label, onDismiss, style, children }: SheetProps) {
  const { colorTheme } = useDynamicsContext().theme.theme;
  const { bottom } = useSafeAreaInsets();
  const sheetStyle = { backgroundColor: colorTheme.dialogViewBackgroundColor, paddingBottom: bottom + 20 };
  const [sheetHeight, setSheetHeight] = useState(WINDOW_HEIGHT);
  const hasSlideAnimation = !isMotionReduced();
  return (
    <ModalLayer
      visible={visible}
      label={label}
      onDismiss={onDismiss}
      hasSlideAnimation={hasSlideAnimation}
      duration={220}
      style={styles.container}
    >
      {(progress) => {
        const translateY = progress.interpolate({ inputRange: [0, 1], outputRange: [sheetHeight, 0] });
        return (
          <Animated.View
            onLayout={({ nativeEvent }) => setSheetHeight(nativeEvent.layout.height)}
            style={[styles.sheet, sheetStyle, style, hasSlideAnimation && { transform: [{ translateY }] }]}
          >
            {children}
          </Animated.View>
        );
      }}
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  container: { justifyContent: 'flex-end' },
  sheet: { width: '100%', paddingTop: 24, borderTopLeftRadius: 20, borderTopRightRadius: 20 },
});
