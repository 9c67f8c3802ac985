import { type ReactNode, useContext, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { systemClock } from '../../platform/clock';
import { CurrentScreenContext } from '../context/currentScreen';
import { useStore } from '../context/useStore';
import { isBrowser } from '../widgets/isBrowser';
import { overlays } from '../widgets/overlay/overlays';
import type { ScreenFocus } from './ScreenFocus';

const FOCUS_RETRY_DELAY_MS = 100;

interface ScreenContentProps {
  screenFocus: ScreenFocus;
  title: string | undefined;
  children: ReactNode;
}

/**
 * Shows the part of a screen below its header. Moves the focus there when the screen is focused and no dialog is open.
 */
export function ScreenContent({ screenFocus, title, children }: ScreenContentProps) {
  const { isFocused } = useContext(CurrentScreenContext);
  const isDialogOpen = useStore(overlays, ({ entries }) => entries.some(({ isBlocking }) => isBlocking));
  const canTakeFocus = isFocused && !isDialogOpen;
  useEffect(() => {
    if (!canTakeFocus) return undefined;
    // On phones, only the retry below moves the focus. The screen may open with a loading overlay, and should get the
    // focus once that has closed.
    if (isBrowser) screenFocus.restoreFocus();
    // Try again later, because a screen that was covered can take the focus only once it's visible.
    const retryTimer = systemClock.setTimeout(() => screenFocus.restoreFocus(), FOCUS_RETRY_DELAY_MS);
    return () => systemClock.clearTimeout(retryTimer);
  }, [canTakeFocus, screenFocus]);
  useEffect(() => {
    if (isBrowser && isFocused)
      document.title = [title || screenFocus.headingText, 'QIV Watch'].filter(Boolean).join(' – ');
  }, [isFocused, title, screenFocus]);
  return (
    // Keep this view, which phones would remove because it draws nothing.
    <View ref={screenFocus.setContentView} collapsable={false} style={styles.page}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
