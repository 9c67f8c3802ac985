import { ScreenModel } from '../../../platform/ScreenModel';
import type { Surroundings } from '../ScrollArea';
import { placeReached } from './places';

/** A row on its way from one place to another. */
export interface Move {
  /** The order of the list that it started in: once the list has another, the move is over. */
  readonly order: string;
  readonly from: number;
  readonly to: number;
  /** How far a finger has taken the row. Keys move it from place to place. */
  readonly distance?: number;
}

interface Rows {
  order: string;
  heights: () => readonly number[];
  onMove: (from: number, to: number) => void;
  surroundings?: Surroundings;
}

/** How long the next key may take until the row is dropped. */
const keyPause = 800;
/** Scrolling begins this close to an edge, and is fastest at the edge itself. */
const edge = 80;
const fastest = 14;

/** Moves one row at a time, by finger or by keys. */
export class DragModel extends ScreenModel<{ move: Move | undefined }> {
  rows: Rows = { order: '', heights: () => [], onMove: () => {} };
  private finger = { distance: 0, y: Number.NaN };
  private scrolled = 0;
  private view = { top: 0, bottom: 0 };
  private stopScrolling = () => {};
  private stopWaiting = () => {};

  constructor() {
    super({ move: undefined });
  }

  lift(from: number): void {
    this.putBack();
    this.finger = { distance: 0, y: Number.NaN };
    this.scrolled = 0;
    this.setState({ move: { order: this.rows.order, from, to: from, distance: 0 } });
    this.rows.surroundings?.measure((top, bottom) => {
      this.view = { top, bottom };
    });
    this.stopScrolling = this.runEvery(16, () => this.scrollAtEdge());
  }

  /** `y` is where the finger is in the window. */
  drag(distance: number, y: number): void {
    this.finger = { distance, y };
    this.follow();
  }

  drop(): void {
    const { move } = this.state;
    if (move && move.from !== move.to && move.order === this.rows.order) this.rows.onMove(move.from, move.to);
    this.putBack();
  }

  putBack(): void {
    this.stopScrolling();
    this.stopWaiting();
    if (this.state.move) this.setState({ move: undefined });
  }

  /** Moves the row from `from` on by one place, and drops it when no other step follows. */
  step(from: number, places: number): void {
    const { order, heights } = this.rows;
    const { to } = this.state.move ?? { to: from };
    this.setState({ move: { order, from, to: Math.min(Math.max(to + places, 0), heights().length - 1) } });
    this.stopWaiting();
    this.stopWaiting = this.runAfter(keyPause, () => this.drop());
  }

  private follow(): void {
    const { move } = this.state;
    if (!move) return;
    const distance = this.finger.distance + this.scrolled;
    this.setState({
      move: { ...move, distance, to: placeReached(this.rows.heights(), move.from, distance) },
    });
  }

  private scrollAtEdge(): void {
    const { y } = this.finger;
    const beyond = Math.max(y - this.view.bottom + edge, 0) - Math.max(this.view.top + edge - y, 0);
    const speed = Math.round(Math.min(Math.max(beyond / edge, -1), 1) * fastest);
    if (!speed) return;
    this.scrolled += this.rows.surroundings?.scrollBy(speed) ?? 0;
    this.follow();
  }
}
