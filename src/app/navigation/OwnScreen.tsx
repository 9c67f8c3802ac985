import { type ReactNode, useCallback, useMemo, useSyncExternalStore } from 'react';
import { OwnScreenContext } from '../context/ownScreen';
import type { ScreenNavigation } from './types';

/** What the header's back button, the back key and a swipe do: the screen may want a word before it goes. */
export const leaveScreen = (navigation: ScreenNavigation) =>
  navigation.getParam('back', () => navigation.pop())();

interface OwnScreenProps {
  navigation: ScreenNavigation;
  children: ReactNode;
}

export function OwnScreen({ navigation, children }: OwnScreenProps) {
  const follow = useCallback(
    (tell: () => void) => {
      const subscriptions = [
        navigation.addListener('didFocus', tell),
        navigation.addListener('didBlur', tell),
      ];
      return () => {
        for (const subscription of subscriptions) subscription.remove();
      };
    },
    [navigation],
  );
  // The toolkit's own hook takes a closed screen, which is still on its way out, for one in front.
  const isInFront = useSyncExternalStore(follow, navigation.isFocused);
  const screen = useMemo(
    () => ({ isInFront, leave: () => leaveScreen(navigation) }),
    [isInFront, navigation],
  );
  return <OwnScreenContext value={screen}>{children}</OwnScreenContext>;
}
