import { type PointerEvent, useRef, useState } from 'react';
import type { AccessibilityActionEvent, ViewProps } from 'react-native';
import { isBrowser } from './isBrowser';
import type { WheelRest } from './WheelRest';

interface Wheel {
  rest: WheelRest;
  rowCount: number;
  rowHeight: number;
  visibleRows: number;
}

interface Drag {
  /** Where the mouse was pressed, and where the column stood then. */
  startY: number;
  startOffset: number;
  y: number;
  time: number;
  /** Pixels in a millisecond. */
  speed: number;
  hasMoved: boolean;
}

/** A mouse that has moved less than this has clicked. */
const clickRange = 4;
/** How long a column that is let go in motion goes on at its speed, in milliseconds. */
const swing = 200;
/** A mouse that rests for so long before it lets go gives the column no swing. */
const pause = 60;

const keySteps: Readonly<Record<string, number>> = {
  ArrowUp: -1,
  ArrowDown: 1,
  PageUp: -10,
  PageDown: 10,
  Home: Number.NEGATIVE_INFINITY,
  End: Number.POSITIVE_INFINITY,
};

/** Turns a wheel without a finger on it: by mouse, by keys and by a screen reader. */
export function useWheelControls({ rest, rowCount, rowHeight, visibleRows }: Wheel) {
  const drag = useRef<Drag>(undefined);
  const [isDragged, setDragged] = useState(false);
  const within = (row: number) => Math.min(Math.max(row, 0), rowCount - 1);
  const turnBy = (rows: number) => rest.turnTo(within(rest.row + rows));

  const press = (event: PointerEvent<HTMLElement>) => {
    const { pointerType, button, clientY, currentTarget, pointerId, timeStamp } = event;
    if (pointerType !== 'mouse' || button !== 0) return;
    currentTarget.setPointerCapture(pointerId);
    rest.held();
    drag.current = {
      startY: clientY,
      startOffset: rest.offset,
      y: clientY,
      time: timeStamp,
      speed: 0,
      hasMoved: false,
    };
  };

  const move = ({ clientY, timeStamp }: PointerEvent<HTMLElement>) => {
    const held = drag.current;
    if (!held || (!held.hasMoved && Math.abs(clientY - held.startY) < clickRange)) return;
    if (timeStamp > held.time) held.speed = (held.y - clientY) / (timeStamp - held.time);
    Object.assign(held, { y: clientY, time: timeStamp, hasMoved: true });
    setDragged(true);
    rest.props.scrollTo(held.startOffset + held.startY - clientY);
  };

  const release = ({ clientY, timeStamp, currentTarget }: PointerEvent<HTMLElement>) => {
    const held = drag.current;
    if (!held) return;
    drag.current = undefined;
    setDragged(false);
    rest.released();
    if (held.hasMoved) {
      const further = timeStamp - held.time < pause ? held.speed * swing : 0;
      rest.rollTo(within(Math.round((rest.offset + further) / rowHeight)));
    } else {
      const line = Math.floor((clientY - currentTarget.getBoundingClientRect().top) / rowHeight);
      rest.rollTo(within(rest.row + line - (visibleRows - 1) / 2));
    }
  };

  const pressKey = (event: { key: string; preventDefault(): void }) => {
    const rows = keySteps[event.key];
    if (rows === undefined) return;
    event.preventDefault();
    turnBy(rows);
  };

  // The toolkit knows the events of browsers by less than they have.
  const controls = isBrowser
    ? ({
        tabIndex: 0,
        onKeyDown: pressKey,
        onPointerDown: press,
        onPointerMove: move,
        onPointerUp: release,
        onPointerCancel: release,
      } as unknown as ViewProps)
    : {
        accessible: true,
        accessibilityActions: [{ name: 'increment' }, { name: 'decrement' }],
        onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) =>
          turnBy(nativeEvent.actionName === 'increment' ? 1 : -1),
      };
  return { isDragged, controls };
}
