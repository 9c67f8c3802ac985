import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { overlays } from './overlays';

/** Draws what stands above the screens. The root places it once, after the navigator. */
export function OverlayHost() {
  const entries = useStore(overlays, (state) => state.entries);
  return entries.map(({ id, content }) => <Layer key={id}>{content}</Layer>);
}

const Layer = memo(function Layer({ children }: { children: ReactNode }) {
  return <View style={styles.layer}>{children}</View>;
});

// The toolkit for browsers knows "box-none" in style sheets only.
const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
});
