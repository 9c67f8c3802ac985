import type { ReactNode } from 'react';
import {
  SafeAreaFrameContext,
  SafeAreaInsetsContext,
  SafeAreaProvider,
} from 'react-native-safe-area-context';
import { phone } from '../platform/phone';

/** Provides the insets of the phone's display, such as the status bar, a notch and rounded corners. */
export function SafeArea({ children }: { children?: ReactNode }) {
  if (!phone.insets) return <SafeAreaProvider>{children}</SafeAreaProvider>;
  return (
    <SafeAreaFrameContext value={{ x: 0, y: 0, ...phone.window }}>
      <SafeAreaInsetsContext value={phone.insets}>{children}</SafeAreaInsetsContext>
    </SafeAreaFrameContext>
  );
}
