import { type ReactNode, type RefObject, useLayoutEffect, useRef } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { isBrowser } from './isBrowser';

interface InteractiveViewProps {
  isInteractive: boolean;
  nativeID?: string;
  ref?: RefObject<View | null>;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Keeps taps, keys and screen readers out of what the user doesn't see, or can't use now. */
export function InteractiveView({ isInteractive, nativeID, ref, style, children }: InteractiveViewProps) {
  const defaultRef = useRef<View>(null);
  const viewRef = ref ?? defaultRef;
  useLayoutEffect(() => {
    if (isBrowser) (viewRef.current as unknown as HTMLElement).inert = !isInteractive;
  }, [isInteractive, viewRef]);
  return (
    <View
      ref={viewRef}
      nativeID={nativeID}
      // Can take the focus on behalf of what is in it.
      tabIndex={nativeID ? -1 : undefined}
      aria-hidden={isBrowser ? undefined : !isInteractive}
      style={style}
    >
      {children}
    </View>
  );
}
