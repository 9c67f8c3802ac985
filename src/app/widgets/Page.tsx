import type { ReactNode } from 'react';
import { KeyboardAvoidingView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { phone } from '../../platform/phone';
import { useDynamicsContext } from '../context/dynamics';
import { getTabBottomPadding, headerHeight } from '../theme/layoutSizes';
import { ScrollArea } from './ScrollArea';

interface PageProps {
  /** Stays at the lower edge, or above the keyboard. Usually a `FooterButton`. */
  footer?: ReactNode;
  /** False for a screen without a header. */
  hasHeader?: boolean;
  /** Whether the screen is one of the four main tabs. Its content then ends above the floating tab bar. */
  isTab?: boolean;
  /** False if the content scrolls by itself, e.g. a long list. */
  isScrollable?: boolean;
  onScroll?: () => void;
  /** Style of the content. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Lays out the content of a screen: with the theme's background, and clear of the phone's edges and the keyboard. */
export function Page(props: PageProps) {
  const { footer, hasHeader = true, isTab, isScrollable = true, onScroll, style, children } = props;
  const { colorTheme } = useDynamicsContext().theme.theme;
  const { top, bottom, left, right } = useSafeAreaInsets();
  const edgePadding = { paddingTop: hasHeader ? 0 : top, paddingLeft: left, paddingRight: right };
  const contentPadding = { paddingBottom: isTab ? getTabBottomPadding(phone) : GAP };
  return (
    <View
      style={[
        styles.fill,
        edgePadding,
        { paddingBottom: isTab ? 0 : bottom, backgroundColor: colorTheme.backGroundColor },
      ]}
    >
      <KeyboardAvoidingView
        behavior="padding"
        keyboardVerticalOffset={hasHeader ? top + headerHeight : 0}
        style={styles.fill}
      >
        {isScrollable ? (
          <ScrollArea
            keyboardShouldPersistTaps="handled"
            showsVerticalScrollIndicator={false}
            onScroll={onScroll}
            style={styles.fill}
            contentContainerStyle={[styles.content, contentPadding, style]}
          >
            {children}
          </ScrollArea>
        ) : (
          <View style={[styles.fill, style]}>{children}</View>
        )}
        {footer}
      </KeyboardAvoidingView>
    </View>
  );
}

const GAP = 16;

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { paddingTop: GAP, gap: GAP },
});
