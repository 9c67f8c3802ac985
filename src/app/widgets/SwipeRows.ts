import { type Clock, systemClock } from '../../platform/clock';

export interface OpenRow {
  close(): void;
}

const REST = 1000;

/** The rows of one list that can be swiped: at most one shows its button. */
export class SwipeRows {
  private openRow: OpenRow | undefined;
  private lastTap = Number.NEGATIVE_INFINITY;

  constructor(private readonly clock: Clock = systemClock) {}

  opened(row: OpenRow): void {
    if (this.openRow !== row) this.close();
    this.openRow = row;
  }

  isOpen(row: OpenRow | null): boolean {
    return row !== null && this.openRow === row;
  }

  /** For a list that starts to scroll, and for whatever leads away from it. */
  close = (): void => {
    this.openRow?.close();
    this.openRow = undefined;
  };

  /** The next row moves under the finger of whoever taps twice: only a tap after a second's rest counts. */
  takesTap(): boolean {
    const now = this.clock.now();
    const isRested = Math.abs(now - this.lastTap) >= REST;
    this.lastTap = now;
    return isRested;
  }
}
