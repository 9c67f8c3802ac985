import { type Clock, systemClock, type Timer } from '../../platform/clock';

/** How long a list must stand still to count as at rest: browsers never say that its momentum has ended. */
const STOP_DELAY_MS = 120;

interface WheelTrackerProps {
  rowCount: number;
  rowHeight: number;
  /** Moves the list itself, at once or in sight of the user. */
  scrollTo: (offset: number, animated?: boolean) => void;
  onSelect: (index: number) => void;
  /** Called for each row that the user brings to the middle, at rest or not. */
  onChange?: (index: number) => void;
}

/** Tells when a scrolled column has come to rest, and on which of its rows. */
export class WheelTracker {
  offset = 0;
  private isTouched = false;
  private isUnmounted = false;
  /** Where the column was put without the user. Coming to rest there is no choice of a row. */
  private jumpOffset: number | undefined;
  private stopTimer: Timer | undefined;

  constructor(
    public props: WheelTrackerProps,
    private readonly clock: Clock = systemClock,
  ) {}

  /** The row nearest to the middle. */
  get currentRow(): number {
    return Math.round(this.offset / this.props.rowHeight);
  }

  /** The column is there, with this row in the middle. */
  onMount(index: number): void {
    this.isUnmounted = false;
    this.jumpToRow(index);
  }

  /** Browsers tell once more where a list stands that has gone: at its top. Nobody has chosen that. */
  onUnmount(): void {
    this.isUnmounted = true;
    this.cancelStopTimer();
  }

  /** Puts a row in the middle without reporting it. */
  jumpToRow(index: number): void {
    this.jumpOffset = index * this.props.rowHeight;
    this.props.scrollTo(this.jumpOffset);
  }

  /** Puts a row in the middle and reports it at once. */
  selectRow(row: number): void {
    this.jumpToRow(row);
    this.offset = row * this.props.rowHeight;
    this.props.onSelect(row);
  }

  /** Lets the column roll to a row, which it reports when it rests there. */
  scrollToRow(row: number): void {
    this.jumpOffset = undefined;
    this.props.scrollTo(row * this.props.rowHeight, true);
    this.waitForStop();
  }

  onScroll(offset: number): void {
    if (this.isUnmounted) return;
    const previousRow = this.currentRow;
    // An iPhone's list follows the finger beyond its ends.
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
