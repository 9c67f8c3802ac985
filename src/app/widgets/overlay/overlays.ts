import type { ReactNode } from 'react';
import { createStore } from 'zustand/vanilla';
import { onBackKey } from '../../../platform/backKey';

/** From the back to the front. Within a layer, what was opened later stands in front. */
const layerOrder = ['modal', 'progress', 'touchBlocker', 'toast'] as const;
export type OverlayLayer = (typeof layerOrder)[number];

export interface OverlayEntry {
  readonly id: number;
  readonly layer: OverlayLayer;
  readonly content: ReactNode;
  /** Whether the user has to answer before he goes on with what lies beneath. */
  readonly isBlocking: boolean;
}

export interface OverlayHandle {
  /**
   * Draws something else in the same place. Without effect once the overlay is closed. One that is on its way out
   * asks no more.
   */
  update(content: ReactNode, isBlocking?: boolean): void;
  close(): void;
}

/** Everything that stands above the screens now, in the order in which it is drawn. */
export const overlays = createStore<{ readonly entries: readonly OverlayEntry[] }>(() => ({ entries: [] }));

let lastId = 0;

/**
 * Shows something above every screen, from anywhere. With `onBack` it asks for the user's attention: the back key goes
 * there and no further, and nothing beneath can be reached. Without, keys and taps pass by.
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
