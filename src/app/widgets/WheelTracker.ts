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
  get currentIndex(): number {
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
  selectRow(index: number): void {
    this.jumpToRow(index);
    this.offset = index * this.props.rowHeight;
    this.props.onSelect(index);
  }

  /** Scrolls the column to a row. `onSelect` is called once it stops there. */
  scrollToRow(index: number): void {
    this.jumpOffset = undefined;
    this.props.scrollTo(index * this.props.rowHeight, true);
    this.waitForStop();
  }

  onScroll(offset: number): void {
    if (this.isUnmounted) return;
    const previousIndex = this.currentIndex;
    // Limit the offset, because iPhones let the user pull a list beyond its ends.
    const maxOffset = (this.props.rowCount - 1) * this.props.rowHeight;
    this.offset = Math.max(0, Math.min(offset, maxOffset));
    if (this.jumpOffset !== undefined && !isNear(offset, this.jumpOffset)) this.jumpOffset = undefined;
    if (this.jumpOffset === undefined && this.currentIndex !== previousIndex)
      this.props.onChange?.(this.currentIndex);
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
    const index = this.currentIndex;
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

const isNear = (offset: number, otherOffset: number) => Math.abs(offset - otherOffset) <= 1;
