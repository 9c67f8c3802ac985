import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import { systemClock } from '../../../platform/clock';
import type { DragAreaProps } from './dragAreaProps';

/** A finger or a mouse that moves further is not resting. */
const restRange = 6;

/**
 * Takes a finger that rests on it for a while, or a mouse that drags it. The toolkit's gestures would keep the
 * page from scrolling under a finger that starts here.
 */
export function DragArea(props: DragAreaProps) {
  const view = useRef<View>(null);
  const latest = useRef(props);
  latest.current = props;
  const isLifted = useRef(false);
  useEffect(() => followPointers(view.current as unknown as HTMLElement, latest, isLifted), []);
  return (
    <View
      ref={view}
      // What is dragged is no longer pressed.
      onMoveShouldSetResponderCapture={() => isLifted.current}
      style={props.style}
    >
      {props.children}
    </View>
  );
}

function followPointers(
  element: HTMLElement,
  area: { readonly current: DragAreaProps },
  isLifted: { current: boolean },
): () => void {
  let press = new AbortController();
  let wasDragged = false;

  const start = (down: PointerEvent) => {
    // The handle of a row stands in an area of its own.
    down.stopPropagation();
    wasDragged = false;
    if (!area.current.isEnabled || !down.isPrimary || down.button !== 0) return;
    const isMouse = down.pointerType === 'mouse';
    const lift = () => {
      isLifted.current = true;
      wasDragged = true;
      area.current.onLift();
    };
    const { holdMs } = area.current;
    const hold = isMouse || holdMs === 0 ? undefined : systemClock.setTimeout(lift, holdMs);
    const end = () => {
      press.abort();
      if (hold !== undefined) systemClock.clearTimeout(hold);
      if (isLifted.current) area.current.onDrop();
      isLifted.current = false;
    };
    const move = ({ clientY }: PointerEvent) => {
      const distance = clientY - down.clientY;
      if (!isLifted.current && Math.abs(distance) > restRange) {
        if (isMouse) lift();
        else end();
      }
      if (isLifted.current) area.current.onDrag(distance, clientY);
    };
    press.abort();
    press = new AbortController();
    // Before the finger's first move, with which the page would begin to scroll.
    if (!isMouse && holdMs === 0) lift();
    // A quick mouse is beyond the row with its first move.
    const { signal } = press;
    window.addEventListener('pointermove', move, { signal });
    window.addEventListener('pointerup', end, { signal });
    window.addEventListener('pointercancel', end, { signal });
    window.addEventListener('contextmenu', (event) => event.preventDefault(), { signal });
  };

  const listening = new AbortController();
  const { signal } = listening;
  element.addEventListener('pointerdown', start, { signal });
  // Once something is lifted, the finger no longer scrolls the page.
  const holdPage = (event: TouchEvent) => isLifted.current && event.preventDefault();
  element.addEventListener('touchmove', holdPage, { passive: false, signal });
  // The end of a drag is no tap, and one on a handle is not meant for its row.
  const dropTap = (event: MouseEvent) => {
    if ((wasDragged || area.current.holdMs === 0) && event.detail > 0) event.stopPropagation();
  };
  element.addEventListener('click', dropTap, { capture: true, signal });
  return () => {
    press.abort();
    listening.abort();
  };
}
