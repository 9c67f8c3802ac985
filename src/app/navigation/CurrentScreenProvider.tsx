import { type ReactNode, useCallback, useMemo, useSyncExternalStore } from 'react';
import { CurrentScreenContext } from '../context/currentScreen';
import type { ScreenNavigation } from './types';

/** What the header's back button, the back key and a swipe do: the screen may want a word before it goes. */
export const leaveScreen = (navigation: ScreenNavigation) =>
  navigation.getParam('back', () => navigation.pop())();

interface CurrentScreenProviderProps {
  navigation: ScreenNavigation;
  children: ReactNode;
}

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
  // The toolkit's own hook takes a closed screen, which is still on its way out, for one in front.
  const isFocused = useSyncExternalStore(subscribeToFocus, navigation.isFocused);
  const currentScreen = useMemo(
    () => ({ isFocused, leave: () => leaveScreen(navigation) }),
    [isFocused, navigation],
  );
  return <CurrentScreenContext value={currentScreen}>{children}</CurrentScreenContext>;
}
