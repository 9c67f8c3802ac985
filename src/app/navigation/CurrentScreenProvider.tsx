import { type ReactNode, useCallback, useMemo, useSyncExternalStore } from 'react';
import { CurrentScreenContext } from '../context/currentScreen';
import type { ScreenNavigation } from './types';

/**
 * Leaves the screen, as the header's back button, the back key and a swipe do. The screen can ask for confirmation
 * first.
 */
export const leaveScreen = (navigation: ScreenNavigation) =>
  navigation.getParam('back', () => navigation.pop())();

interface CurrentScreenProviderProps {
  navigation: ScreenNavigation;
  children: ReactNode;
}

/** Lets the widgets of a screen know whether it's focused, and how to leave it. */
export function CurrentScreenProvider({ navigation, children }: CurrentScreenProviderProps) {
  const subscribeToFocus = useCallback(
    (onFocusChange: () => void) => {
      const subscriptions = [
        navigation.addListener('didFocus', onFocusChange),
        navigation.addListener('didBlur', onFocusChange),
      ];
      return () => {
        for (const subscription of subscriptions) subscription.remove();
      };
    },
    [navigation],
  );
  // Don't use React Navigation's own hook. It reports that a closed screen is focused until its transition has ended.
  const isFocused = useSyncExternalStore(subscribeToFocus, navigation.isFocused);
  const currentScreen = useMemo(
    () => ({ isFocused, leave: () => leaveScreen(navigation) }),
    [isFocused, navigation],
  );
  return <CurrentScreenContext value={currentScreen}>{children}</CurrentScreenContext>;
}
