import { memo, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useStore } from 'zustand';
import { Reachable } from '../Reachable';
import { overlays } from './overlays';
import { layerId, useDialogFocus } from './useDialogFocus';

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
        <Layer key={id} id={id} isReachable={index >= asking}>
          {content}
        </Layer>
      ))}
    </>
  );
}

interface LayerProps {
  id: number;
  isReachable: boolean;
  children: ReactNode;
}

const Layer = memo(function Layer({ id, isReachable, children }: LayerProps) {
  return (
    <Reachable nativeID={layerId(id)} isReachable={isReachable} style={styles.layer}>
      {children}
    </Reachable>
  );
});

const styles = StyleSheet.create({
  screens: { flex: 1 },
  // The toolkit for browsers knows "box-none" in style sheets only.
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
});
