import { type ReactNode, useContext, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { systemClock } from '../../platform/clock';
import { CurrentScreenContext } from '../context/currentScreen';
import { isBrowser } from '../widgets/isBrowser';
import { overlays } from '../widgets/overlay/overlays';
import type { ScreenFocus } from './ScreenFocus';

const FOCUS_RETRY_DELAY_MS = 100;

interface ScreenContentProps {
  screenFocus: ScreenFocus;
  title: string | undefined;
  children: ReactNode;
}

/** What stands below a screen's header. The focus enters with the user, as soon as no dialog wants it. */
export function ScreenContent({ screenFocus, title, children }: ScreenContentProps) {
  const { isFocused } = useContext(CurrentScreenContext);
  const isDialogOpen = useStore(overlays, ({ entries }) => entries.some(({ isBlocking }) => isBlocking));
  const canTakeFocus = isFocused && !isDialogOpen;
  useEffect(() => {
    if (!canTakeFocus) return undefined;
    // On a phone, one that opens with a waiting card is entered once that has gone.
    if (isBrowser) screenFocus.restoreFocus();
    // A page that was covered takes the focus only when it has begun to show again.
    const retryTimer = systemClock.setTimeout(() => screenFocus.restoreFocus(), FOCUS_RETRY_DELAY_MS);
    return () => systemClock.clearTimeout(retryTimer);
  }, [canTakeFocus, screenFocus]);
  useEffect(() => {
    if (isBrowser && isFocused)
      document.title = [title || screenFocus.heading, 'QIV Watch'].filter(Boolean).join(' – ');
  }, [isFocused, title, screenFocus]);
  return (
    // Phones leave out a view that draws nothing, unless it says otherwise.
    <View ref={screenFocus.setContent} collapsable={false} style={styles.page}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
