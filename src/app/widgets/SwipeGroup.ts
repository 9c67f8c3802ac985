import { type Clock, systemClock } from '../../platform/clock';

export interface SwipeableRow {
  close(): void;
}

const MIN_TAP_INTERVAL_MS = 1000;

/** The swipeable rows of a list. At most one of them shows its delete button. */
export class SwipeGroup {
  private openRow: SwipeableRow | undefined;
  private lastTapTime = Number.NEGATIVE_INFINITY;

  constructor(private readonly clock: Clock = systemClock) {}

  setOpenRow(row: SwipeableRow): void {
    if (this.openRow !== row) this.closeOpenRow();
    this.openRow = row;
  }

  isOpen(row: SwipeableRow | null): boolean {
    return row !== null && this.openRow === row;
  }

  /** Hides the delete button. Call this when the list starts to scroll or the user leaves it. */
  closeOpenRow = (): void => {
    this.openRow?.close();
    this.openRow = undefined;
  };

  /**
   * Whether a tap on a delete button counts. After a deletion, the next row moves under the finger, so the second tap
   * of a double tap must not delete it, too.
   */
  acceptTap(): boolean {
    const now = this.clock.now();
    const isAccepted = Math.abs(now - this.lastTapTime) >= MIN_TAP_INTERVAL_MS;
    this.lastTapTime = now;
    return isAccepted;
  }
}
