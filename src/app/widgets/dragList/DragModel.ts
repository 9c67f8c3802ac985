import { systemClock } from '../../../platform/clock';
import { ScreenModel } from '../../../platform/ScreenModel';
import type { ScrollParent } from '../ScrollArea';
import { getTargetIndex } from './dragPositions';

/** The current move of a row to another position. */
export interface RowMove {
  /** Order of the list when the move started. If the order changes, the move has ended. */
  readonly orderKey: string;
  readonly fromIndex: number;
  readonly toIndex: number;
  /** Distance that a finger has dragged the row. Undefined if the row is moved with the keyboard. */
  readonly distance?: number;
}

interface DragListInfo {
  orderKey: string;
  getHeights: () => readonly number[];
  onMove: (fromIndex: number, toIndex: number) => void;
  scrollParent?: ScrollParent;
}

/** If no other key follows within this time, the row is dropped. */
const AUTO_DROP_DELAY_MS = 800;
/** Distance from an edge at which scrolling starts. It's fastest at the edge itself. */
const SCROLL_ZONE_HEIGHT = 80;
const MAX_SCROLL_SPEED = 14;

/** Moves one row at a time, by finger or with the keyboard. */
export class DragModel extends ScreenModel<{ move: RowMove | undefined }> {
  listInfo: DragListInfo = { orderKey: '', getHeights: () => [], onMove: () => {} };
  private finger = { distance: 0, y: Number.NaN };
  private scrolledDistance = 0;
  private visibleArea = { top: 0, bottom: 0 };
  private stopScrolling = () => {};
  private cancelAutoDrop = () => {};

  constructor() {
    // The default clock uses native timers, which are too slow for smooth scrolling.
    super({ move: undefined }, systemClock);
  }

  startDrag(index: number): void {
    this.cancelDrag();
    this.finger = { distance: 0, y: Number.NaN };
    this.scrolledDistance = 0;
    this.setState({
      move: { orderKey: this.listInfo.orderKey, fromIndex: index, toIndex: index, distance: 0 },
    });
    this.listInfo.scrollParent?.measureVisibleArea((top, bottom) => {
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
    if (move && move.fromIndex !== move.toIndex && move.orderKey === this.listInfo.orderKey)
      this.listInfo.onMove(move.fromIndex, move.toIndex);
    this.cancelDrag();
  }

  cancelDrag(): void {
    this.stopScrolling();
    this.cancelAutoDrop();
    if (this.state.move) this.setState({ move: undefined });
  }

  /** Moves a row by one position with the keyboard, and drops it if no other key follows. */
  moveByKey(index: number, indexChange: number): void {
    const { orderKey, getHeights } = this.listInfo;
    const { toIndex } = this.state.move ?? { toIndex: index };
    this.setState({
      move: {
        orderKey,
        fromIndex: index,
        toIndex: Math.min(Math.max(toIndex + indexChange, 0), getHeights().length - 1),
      },
    });
    this.cancelAutoDrop();
    this.cancelAutoDrop = this.runAfter(AUTO_DROP_DELAY_MS, () => this.dropRow());
  }

  private updateMove(): void {
    const { move } = this.state;
    if (!move) return;
    const distance = this.finger.distance + this.scrolledDistance;
    this.setState({
      move: {
        ...move,
        distance,
        toIndex: getTargetIndex(this.listInfo.getHeights(), move.fromIndex, distance),
      },
    });
  }

  private scrollAtEdge(): void {
    const { y } = this.finger;
    const edgeOverlap =
      Math.max(y - this.visibleArea.bottom + SCROLL_ZONE_HEIGHT, 0) -
      Math.max(this.visibleArea.top + SCROLL_ZONE_HEIGHT - y, 0);
    const speed = Math.round(Math.min(Math.max(edgeOverlap / SCROLL_ZONE_HEIGHT, -1), 1) * MAX_SCROLL_SPEED);
    if (!speed) return;
    this.scrolledDistance += this.listInfo.scrollParent?.scrollBy(speed) ?? 0;
    this.updateMove();
  }
}
