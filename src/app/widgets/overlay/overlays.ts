import type { ReactNode } from 'react';
import { createStore } from 'zustand/vanilla';
import { onBackKey } from '../../../platform/backKey';

/** From the back to the front. Within a layer, what was opened later stands in front. */
const layers = ['modal', 'progress', 'shield', 'toast'] as const;
export type OverlayLayer = (typeof layers)[number];

export interface OverlayEntry {
  readonly id: number;
  readonly layer: OverlayLayer;
  readonly content: ReactNode;
}

export interface OverlayHandle {
  /** Draws something else in the same place. Without effect once the overlay is closed. */
  update(content: ReactNode): void;
  close(): void;
}

/** Everything that stands above the screens now, in the order in which it is drawn. */
export const overlays = createStore<{ readonly entries: readonly OverlayEntry[] }>(() => ({ entries: [] }));

let lastId = 0;

/**
 * Shows something above every screen, from anywhere. While it shows, the phone's back key goes to `onBack`
 * and no further; without `onBack` the key passes by.
 */
export function openOverlay(layer: OverlayLayer, content: ReactNode, onBack?: () => void): OverlayHandle {
  const id = ++lastId;
  const backKey =
    onBack &&
    onBackKey(() => {
      onBack();
      return true;
    });
  setEntries((entries) =>
    [...entries, { id, layer, content }].sort((a, b) => layers.indexOf(a.layer) - layers.indexOf(b.layer)),
  );
  return {
    update: (next) =>
      setEntries((entries) =>
        entries.map((entry) => (entry.id === id ? { ...entry, content: next } : entry)),
      ),
    close: () => {
      backKey?.remove();
      setEntries((entries) => entries.filter((entry) => entry.id !== id));
    },
  };
}

function setEntries(change: (entries: readonly OverlayEntry[]) => readonly OverlayEntry[]): void {
  overlays.setState(({ entries }) => ({ entries: change(entries) }));
}
