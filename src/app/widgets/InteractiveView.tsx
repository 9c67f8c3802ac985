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

/** Blocks taps, keys and screen readers while its content is covered or can't be used. */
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
      // Allows `useDialogFocus` to focus the view itself if it contains no dialog.
      tabIndex={nativeID ? -1 : undefined}
      aria-hidden={isBrowser ? undefined : !isInteractive}
      style={style}
    >
      {children}
    </View>
  );
}
