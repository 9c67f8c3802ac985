import type { ReactNode } from 'react';
import { createStore } from 'zustand/vanilla';
import { onBackKey } from '../../../platform/backKey';

/** Order of the layers, from back to front. Within a layer, later overlays are in front. */
const layerOrder = ['modal', 'progress', 'touchBlocker', 'toast'] as const;
export type OverlayLayer = (typeof layerOrder)[number];

export interface OverlayEntry {
  readonly id: number;
  readonly layer: OverlayLayer;
  readonly content: ReactNode;
  /** Whether the user can't reach anything below the overlay. */
  readonly isBlocking: boolean;
}

export interface OverlayHandle {
  /**
   * Replaces the content. Has no effect after the overlay has been closed. Pass false for `isBlocking` while the
   * overlay disappears.
   */
  update(content: ReactNode, isBlocking?: boolean): void;
  close(): void;
}

/** All current overlays, in the order in which they are rendered. */
export const overlays = createStore<{ readonly entries: readonly OverlayEntry[] }>(() => ({ entries: [] }));

let lastId = 0;

/**
 * Shows something above all screens. Can be called from anywhere. With `onBack`, the overlay handles the back key and
 * blocks everything below it. Without it, keys and taps go to the screen.
 */
export function openOverlay(layer: OverlayLayer, content: ReactNode, onBack?: () => void): OverlayHandle {
  const id = ++lastId;
  const isBlocking = onBack !== undefined;
  const backKeySubscription =
    onBack &&
    onBackKey(() => {
      onBack();
      return true;
    });
  updateEntries((entries) =>
    [...entries, { id, layer, content, isBlocking }].sort(
      (a, b) => layerOrder.indexOf(a.layer) - layerOrder.indexOf(b.layer),
    ),
  );
  return {
    update: (newContent, isStillBlocking = isBlocking) =>
      updateEntries((entries) =>
        entries.map((entry) =>
          entry.id === id ? { ...entry, content: newContent, isBlocking: isStillBlocking } : entry,
        ),
      ),
    close: () => {
      backKeySubscription?.remove();
      updateEntries((entries) => entries.filter((entry) => entry.id !== id));
    },
  };
}

function updateEntries(update: (entries: readonly OverlayEntry[]) => readonly OverlayEntry[]): void {
  overlays.setState(({ entries }) => ({ entries: update(entries) }));
}
