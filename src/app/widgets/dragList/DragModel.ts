import { ScreenModel } from '../../../platform/ScreenModel';
import type { ScrollParent } from '../ScrollArea';
import { getTargetIndex } from './dragPositions';

/** The current move of a row to another position. */
export interface RowMove {
  /** Order of the list when the move started. If the order changes, the move has ended. */
  readonly orderKey: string;
  readonly from: number;
  readonly to: number;
  /** Distance that a finger has dragged the row. Undefined if the row is moved with the keyboard. */
  readonly distance?: number;
}

interface DragRows {
  orderKey: string;
  getHeights: () => readonly number[];
  onMove: (from: number, to: number) => void;
  scrollParent?: ScrollParent;
}

/** If no other key follows within this time, the row is dropped. */
const KEY_DROP_DELAY_MS = 800;
/** Distance from an edge at which scrolling starts. It's fastest at the edge itself. */
const SCROLL_EDGE = 80;
const MAX_SCROLL_SPEED = 14;

/** Moves one row at a time, by finger or with the keyboard. */
export class DragModel extends ScreenModel<{ move: RowMove | undefined }> {
  rows: DragRows = { orderKey: '', getHeights: () => [], onMove: () => {} };
  private finger = { distance: 0, y: Number.NaN };
  private scrolledDistance = 0;
  private visibleArea = { top: 0, bottom: 0 };
  private stopScrolling = () => {};
  private cancelKeyDrop = () => {};

  constructor() {
    super({ move: undefined });
  }

  startDrag(from: number): void {
    this.cancelMove();
    this.finger = { distance: 0, y: Number.NaN };
    this.scrolledDistance = 0;
    this.setState({ move: { orderKey: this.rows.orderKey, from, to: from, distance: 0 } });
    this.rows.scrollParent?.measureVisibleArea((top, bottom) => {
      this.visibleArea = { top, bottom };
    });
    this.stopScrolling = this.runEvery(16, () => this.scrollAtEdge());
  }

  /** Updates the move. `y` is the finger's position in the window. */
  updateDrag(distance: number, y: number): void {
    this.finger = { distance, y };
    this.updateMove();
  }

  dropRow(): void {
    const { move } = this.state;
    if (move && move.from !== move.to && move.orderKey === this.rows.orderKey)
      this.rows.onMove(move.from, move.to);
    this.cancelMove();
  }

  cancelMove(): void {
    this.stopScrolling();
    this.cancelKeyDrop();
    if (this.state.move) this.setState({ move: undefined });
  }

  /** Moves a row by one position with the keyboard, and drops it if no other key follows. */
  moveByKey(from: number, indexChange: number): void {
    const { orderKey, getHeights } = this.rows;
    const { to } = this.state.move ?? { to: from };
    this.setState({
      move: { orderKey, from, to: Math.min(Math.max(to + indexChange, 0), getHeights().length - 1) },
    });
    this.cancelKeyDrop();
    this.cancelKeyDrop = this.runAfter(KEY_DROP_DELAY_MS, () => this.dropRow());
  }

  private updateMove(): void {
    const { move } = this.state;
    if (!move) return;
    const distance = this.finger.distance + this.scrolledDistance;
    this.setState({
      move: { ...move, distance, to: getTargetIndex(this.rows.getHeights(), move.from, distance) },
    });
  }

  private scrollAtEdge(): void {
    const { y } = this.finger;
    const edgeOverlap =
      Math.max(y - this.visibleArea.bottom + SCROLL_EDGE, 0) -
      Math.max(this.visibleArea.top + SCROLL_EDGE - y, 0);
    const speed = Math.round(Math.min(Math.max(edgeOverlap / SCROLL_EDGE, -1), 1) * MAX_SCROLL_SPEED);
    if (!speed) return;
    this.scrolledDistance += this.rows.scrollParent?.scrollBy(speed) ?? 0;
    this.updateMove();
  }
}
