import { type Clock, systemClock, type Timer } from '../../platform/clock';

/** How long a list must stand still to count as at rest: browsers never say that its momentum has ended. */
const silence = 120;

interface WheelRestProps {
  rowCount: number;
  rowHeight: number;
  /** Moves the list itself, at once or in sight of the user. */
  scrollTo: (offset: number, animated?: boolean) => void;
  onRest: (index: number) => void;
  /** Called for each row that the user brings to the middle, at rest or not. */
  onTurn?: (index: number) => void;
}

/** Tells when a scrolled column has come to rest, and on which of its rows. */
export class WheelRest {
  offset = 0;
  private isHeld = false;
  private isGone = false;
  /** Where the column was put without the user. Coming to rest there is no choice of a row. */
  private placedAt: number | undefined;
  private timer: Timer | undefined;

  constructor(
    public props: WheelRestProps,
    private readonly clock: Clock = systemClock,
  ) {}

  /** The row nearest to the middle. */
  get row(): number {
    return Math.round(this.offset / this.props.rowHeight);
  }

  /** The column is there, with this row in the middle. */
  open(index: number): void {
    this.isGone = false;
    this.place(index);
  }

  /** Browsers tell once more where a list stands that has gone: at its top. Nobody has chosen that. */
  close(): void {
    this.isGone = true;
    this.stopWaiting();
  }

  /** Puts a row in the middle without reporting it. */
  place(index: number): void {
    this.placedAt = index * this.props.rowHeight;
    this.props.scrollTo(this.placedAt);
  }

  /** Puts a row in the middle and reports it at once. */
  turnTo(row: number): void {
    this.place(row);
    this.offset = row * this.props.rowHeight;
    this.props.onRest(row);
  }

  /** Lets the column roll to a row, which it reports when it rests there. */
  rollTo(row: number): void {
    this.placedAt = undefined;
    this.props.scrollTo(row * this.props.rowHeight, true);
    this.awaitSilence();
  }

  scrolled(offset: number): void {
    if (this.isGone) return;
    const rowBefore = this.row;
    // An iPhone's list follows the finger beyond its ends.
    const last = (this.props.rowCount - 1) * this.props.rowHeight;
    this.offset = Math.max(0, Math.min(offset, last));
    if (this.placedAt !== undefined && !isNear(offset, this.placedAt)) this.placedAt = undefined;
    if (this.placedAt === undefined && this.row !== rowBefore) this.props.onTurn?.(this.row);
    this.awaitSilence();
  }

  held(): void {
    this.isHeld = true;
    this.placedAt = undefined;
  }

  released(): void {
    this.isHeld = false;
    if (this.timer) this.awaitSilence();
  }

  private stopWaiting(): void {
    this.clock.clearTimeout(this.timer as Timer);
    this.timer = undefined;
  }

  private awaitSilence(): void {
    this.stopWaiting();
    this.timer = this.clock.setTimeout(() => this.settle(), silence);
  }

  private settle(): void {
    if (this.isHeld) return;
    this.timer = undefined;
    const index = this.row;
    const exact = index * this.props.rowHeight;
    if (this.placedAt !== undefined) {
      this.placedAt = undefined;
    } else if (isNear(this.offset, exact)) {
      this.props.onRest(index);
    } else {
      this.props.scrollTo(exact);
    }
  }
}

const isNear = (offset: number, other: number) => Math.abs(offset - other) <= 1;
