import { memo, type ReactNode, useRef } from 'react';
import { StyleSheet, type View } from 'react-native';
import { useStore } from 'zustand';
import { Reachable } from '../Reachable';
import { overlays } from './overlays';
import { layerId, useDialogFocus, useReaderFocus } from './useDialogFocus';

/** Draws the screens, and what stands above them. While a dialog asks, nothing beneath it can be reached. */
export function OverlayHost({ children }: { children?: ReactNode }) {
  const entries = useStore(overlays, (state) => state.entries);
  const asking = entries.findLastIndex(({ isAsking }) => isAsking);
  useDialogFocus(entries[asking]?.id);
  return (
    <>
      <Reachable isReachable={asking < 0} style={styles.screens}>
        {children}
      </Reachable>
      {entries.map(({ id, content }, index) => (
        <Layer key={id} id={id} isReachable={index >= asking} isAsking={index === asking}>
          {content}
        </Layer>
      ))}
    </>
  );
}

interface LayerProps {
  id: number;
  isReachable: boolean;
  /** Whether it has the user's attention. */
  isAsking: boolean;
  children: ReactNode;
}

const Layer = memo(function Layer({ id, isReachable, isAsking, children }: LayerProps) {
  const view = useRef<View>(null);
  useReaderFocus(view, isAsking);
  return (
    <Reachable ref={view} nativeID={layerId(id)} isReachable={isReachable} style={styles.layer}>
      {children}
    </Reachable>
  );
});

const styles = StyleSheet.create({
  screens: { flex: 1 },
  // The toolkit for browsers knows "box-none" in style sheets only.
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
});
