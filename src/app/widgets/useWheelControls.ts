import { type PointerEvent, useRef, useState } from 'react';
import type { AccessibilityActionEvent, ViewProps } from 'react-native';
import { isBrowser } from './isBrowser';
import type { WheelTracker } from './WheelTracker';

interface WheelControlOptions {
  tracker: WheelTracker;
  rowCount: number;
  rowHeight: number;
  visibleRows: number;
}

interface Drag {
  /** Positions of the mouse and the column when the mouse button was pressed. */
  startY: number;
  startOffset: number;
  lastY: number;
  lastTime: number;
  /** Pixels per millisecond. */
  speed: number;
  hasMoved: boolean;
}

/** Minimum distance of a drag. If the mouse moves less, it's a click. */
const DRAG_THRESHOLD = 4;
/** When the user releases a moving column, it continues at its speed for this time. */
const MOMENTUM_MS = 200;
/** If the mouse has been still for this time before it's released, the column doesn't continue to move. */
const MAX_RELEASE_PAUSE_MS = 60;

const keySteps: Readonly<Record<string, number>> = {
  ArrowUp: -1,
  ArrowDown: 1,
  PageUp: -10,
  PageDown: 10,
  Home: Number.NEGATIVE_INFINITY,
  End: Number.POSITIVE_INFINITY,
};

/** Lets the user turn a wheel with the mouse, the keyboard or a screen reader. */
export function useWheelControls({ tracker, rowCount, rowHeight, visibleRows }: WheelControlOptions) {
  const dragRef = useRef<Drag>(undefined);
  const [isDragging, setDragging] = useState(false);
  const clampIndex = (index: number) => Math.min(Math.max(index, 0), rowCount - 1);
  const moveByRows = (indexChange: number) =>
    tracker.selectRow(clampIndex(tracker.currentIndex + indexChange));

  const startDrag = (event: PointerEvent<HTMLElement>) => {
    const { pointerType, button, clientY, currentTarget, pointerId, timeStamp } = event;
    if (pointerType !== 'mouse' || button !== 0) return;
    currentTarget.setPointerCapture(pointerId);
    tracker.onTouchStart();
    dragRef.current = {
      startY: clientY,
      startOffset: tracker.offset,
      lastY: clientY,
      lastTime: timeStamp,
      speed: 0,
      hasMoved: false,
    };
  };

  const updateDrag = ({ clientY, timeStamp }: PointerEvent<HTMLElement>) => {
    const currentDrag = dragRef.current;
    if (!currentDrag || (!currentDrag.hasMoved && Math.abs(clientY - currentDrag.startY) < DRAG_THRESHOLD))
      return;
    if (timeStamp > currentDrag.lastTime)
      currentDrag.speed = (currentDrag.lastY - clientY) / (timeStamp - currentDrag.lastTime);
    Object.assign(currentDrag, { lastY: clientY, lastTime: timeStamp, hasMoved: true });
    setDragging(true);
    tracker.props.scrollTo(currentDrag.startOffset + currentDrag.startY - clientY);
  };

  const endDrag = ({ clientY, timeStamp, currentTarget }: PointerEvent<HTMLElement>) => {
    const currentDrag = dragRef.current;
    if (!currentDrag) return;
    dragRef.current = undefined;
    setDragging(false);
    tracker.onTouchEnd();
    if (currentDrag.hasMoved) {
      const momentumOffset =
        timeStamp - currentDrag.lastTime < MAX_RELEASE_PAUSE_MS ? currentDrag.speed * MOMENTUM_MS : 0;
      tracker.scrollToRow(clampIndex(Math.round((tracker.offset + momentumOffset) / rowHeight)));
    } else {
      const clickedVisibleRow = Math.floor((clientY - currentTarget.getBoundingClientRect().top) / rowHeight);
      tracker.scrollToRow(clampIndex(tracker.currentIndex + clickedVisibleRow - (visibleRows - 1) / 2));
    }
  };

  const handleKeyDown = (event: { key: string; preventDefault(): void }) => {
    const indexChange = keySteps[event.key];
    if (indexChange === undefined) return;
    event.preventDefault();
    moveByRows(indexChange);
  };

  // The type has to be cast, because React Native's types lack some properties of browser events.
  const controlProps = isBrowser
    ? ({
        tabIndex: 0,
        onKeyDown: handleKeyDown,
        onPointerDown: startDrag,
        onPointerMove: updateDrag,
        onPointerUp: endDrag,
        onPointerCancel: endDrag,
      } as unknown as ViewProps)
    : {
        accessible: true,
        accessibilityActions: [{ name: 'increment' }, { name: 'decrement' }],
        onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) =>
          moveByRows(nativeEvent.actionName === 'increment' ? 1 : -1),
      };
  return { isDragging, controlProps };
}
