import { memo, type ReactNode, useRef } from 'react';
import { StyleSheet, type View } from 'react-native';
import { useStore } from '../../context/useStore';
import { InteractiveView } from '../InteractiveView';
import { overlays } from './overlays';
import { getLayerId, useDialogFocus, useScreenReaderFocus } from './useDialogFocus';

/** Shows the screens with the overlays above them. While a dialog is open, the user can't reach anything below it. */
export function OverlayHost({ children }: { children?: ReactNode }) {
  const entries = useStore(overlays, (state) => state.entries);
  const blockingIndex = entries.findLastIndex(({ isBlocking }) => isBlocking);
  useDialogFocus(entries[blockingIndex]?.id);
  return (
    <>
      <InteractiveView isInteractive={blockingIndex < 0} style={styles.screens}>
        {children}
      </InteractiveView>
      {entries.map(({ id, content }, index) => (
        <OverlayLayerView
          key={id}
          id={id}
          isInteractive={index >= blockingIndex}
          hasFocus={index === blockingIndex}
        >
          {content}
        </OverlayLayerView>
      ))}
    </>
  );
}

interface OverlayLayerProps {
  id: number;
  isInteractive: boolean;
  /** Whether this is the topmost overlay that blocks the screen. */
  hasFocus: boolean;
  children: ReactNode;
}

const OverlayLayerView = memo(function OverlayLayerView({
  id,
  isInteractive,
  hasFocus,
  children,
}: OverlayLayerProps) {
  const viewRef = useRef<View>(null);
  useScreenReaderFocus(viewRef, hasFocus);
  return (
    <InteractiveView
      ref={viewRef}
      nativeID={getLayerId(id)}
      isInteractive={isInteractive}
      style={styles.layer}
    >
      {children}
    </InteractiveView>
  );
});

const styles = StyleSheet.create({
  screens: { flex: 1 },
  // Set in the style sheet, because React Native for browsers ignores "box-none" elsewhere.
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
});
