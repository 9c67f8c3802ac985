import { type ReactNode, type RefObject, useLayoutEffect, useRef } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { isBrowser } from './isBrowser';

interface ReachableProps {
  isReachable: boolean;
  nativeID?: string;
  ref?: RefObject<View | null>;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Keeps taps, keys and screen readers out of what the user doesn't see, or can't use now. */
export function Reachable({ isReachable, nativeID, ref, style, children }: ReachableProps) {
  const ownRef = useRef<View>(null);
  const view = ref ?? ownRef;
  useLayoutEffect(() => {
    if (isBrowser) (view.current as unknown as HTMLElement).inert = !isReachable;
  }, [isReachable, view]);
  return (
    <View
      ref={view}
      nativeID={nativeID}
      // Can take the focus on behalf of what is in it.
      tabIndex={nativeID ? -1 : undefined}
      aria-hidden={isBrowser ? undefined : !isReachable}
      style={style}
    >
      {children}
    </View>
  );
}
