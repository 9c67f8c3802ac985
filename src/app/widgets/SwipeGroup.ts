import { type Clock, systemClock } from '../../platform/clock';

export interface SwipeableRow {
  close(): void;
}

const MIN_TAP_INTERVAL_MS = 1000;

/** The rows of one list that can be swiped: at most one shows its button. */
export class SwipeGroup {
  private openRow: SwipeableRow | undefined;
  private lastTap = Number.NEGATIVE_INFINITY;

  constructor(private readonly clock: Clock = systemClock) {}

  setOpenRow(row: SwipeableRow): void {
    if (this.openRow !== row) this.closeOpenRow();
    this.openRow = row;
  }

  isOpen(row: SwipeableRow | null): boolean {
    return row !== null && this.openRow === row;
  }

  /** For a list that starts to scroll, and for whatever leads away from it. */
  closeOpenRow = (): void => {
    this.openRow?.close();
    this.openRow = undefined;
  };

  /** The next row moves under the finger of whoever taps twice: only a tap after a second's rest counts. */
  acceptTap(): boolean {
    const now = this.clock.now();
    const isAccepted = Math.abs(now - this.lastTap) >= MIN_TAP_INTERVAL_MS;
    this.lastTap = now;
    return isAccepted;
  }
}
