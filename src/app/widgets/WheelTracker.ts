import { type Clock, systemClock, type Timer } from '../../platform/clock';

/** Time without scrolling after which the list counts as stopped. Browsers don't report when scrolling has ended. */
const STOP_DELAY_MS = 120;

interface WheelTrackerProps {
  rowCount: number;
  rowHeight: number;
  /** Scrolls the list, at once or with an animation. */
  scrollTo: (offset: number, animated?: boolean) => void;
  onSelect: (index: number) => void;
  /** Called for each row that the user moves into the middle, even if the column doesn't stop there. */
  onChange?: (index: number) => void;
}

/** Finds out when a scrolled column has stopped, and at which row. */
export class WheelTracker {
  offset = 0;
  private isTouched = false;
  private isUnmounted = false;
  /** Scroll position that was set by the code. If the column stops there, the user hasn't selected anything. */
  private jumpOffset: number | undefined;
  private stopTimer: Timer | undefined;

  constructor(
    public props: WheelTrackerProps,
    private readonly clock: Clock = systemClock,
  ) {}

  /** Index of the row that is closest to the middle. */
  get currentRow(): number {
    return Math.round(this.offset / this.props.rowHeight);
  }

  /** Call this when the column has been mounted, with the index of its initial row. */
  onMount(index: number): void {
    this.isUnmounted = false;
    this.jumpToRow(index);
  }

  /**
   * Call this when the column has been unmounted. Browsers then report the scroll position 0, which must not count as a
   * selection.
   */
  onUnmount(): void {
    this.isUnmounted = true;
    this.cancelStopTimer();
  }

  /** Moves a row into the middle without reporting it. */
  jumpToRow(index: number): void {
    this.jumpOffset = index * this.props.rowHeight;
    this.props.scrollTo(this.jumpOffset);
  }

  /** Moves a row into the middle and reports it at once. */
  selectRow(row: number): void {
    this.jumpToRow(row);
    this.offset = row * this.props.rowHeight;
    this.props.onSelect(row);
  }

  /** Scrolls the column to a row. `onSelect` is called once it stops there. */
  scrollToRow(row: number): void {
    this.jumpOffset = undefined;
    this.props.scrollTo(row * this.props.rowHeight, true);
    this.waitForStop();
  }

  onScroll(offset: number): void {
    if (this.isUnmounted) return;
    const previousRow = this.currentRow;
    // Limit the offset, because iPhones let the user pull a list beyond its ends.
    const maxOffset = (this.props.rowCount - 1) * this.props.rowHeight;
    this.offset = Math.max(0, Math.min(offset, maxOffset));
    if (this.jumpOffset !== undefined && !isNear(offset, this.jumpOffset)) this.jumpOffset = undefined;
    if (this.jumpOffset === undefined && this.currentRow !== previousRow)
      this.props.onChange?.(this.currentRow);
    this.waitForStop();
  }

  onTouchStart(): void {
    this.isTouched = true;
    this.jumpOffset = undefined;
  }

  onTouchEnd(): void {
    this.isTouched = false;
    if (this.stopTimer) this.waitForStop();
  }

  private cancelStopTimer(): void {
    this.clock.clearTimeout(this.stopTimer as Timer);
    this.stopTimer = undefined;
  }

  private waitForStop(): void {
    this.cancelStopTimer();
    this.stopTimer = this.clock.setTimeout(() => this.handleStop(), STOP_DELAY_MS);
  }

  private handleStop(): void {
    if (this.isTouched) return;
    this.stopTimer = undefined;
    const index = this.currentRow;
    const rowOffset = index * this.props.rowHeight;
    if (this.jumpOffset !== undefined) {
      this.jumpOffset = undefined;
    } else if (isNear(this.offset, rowOffset)) {
      this.props.onSelect(index);
    } else {
      this.props.scrollTo(rowOffset);
    }
  }
}

const isNear = (offset: number, other: number) => Math.abs(offset - other) <= 1;
