import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import { systemClock } from '../../../platform/clock';
import type { DragAreaProps } from './dragAreaProps';

/** A finger or a mouse that moves further is not resting. */
const DRAG_THRESHOLD = 6;

/**
 * Takes a finger that rests on it for a while, or a mouse that drags it. The toolkit's gestures would keep the
 * page from scrolling under a finger that starts here.
 */
export function DragArea(props: DragAreaProps) {
  const viewRef = useRef<View>(null);
  const latestProps = useRef(props);
  latestProps.current = props;
  const isDragging = useRef(false);
  useEffect(() => enableDragging(viewRef.current as unknown as HTMLElement, latestProps, isDragging), []);
  return (
    <View
      ref={viewRef}
      // What is dragged is no longer pressed.
      onMoveShouldSetResponderCapture={() => isDragging.current}
      style={props.style}
    >
      {props.children}
    </View>
  );
}

function enableDragging(
  element: HTMLElement,
  latestProps: { readonly current: DragAreaProps },
  isDragging: { current: boolean },
): () => void {
  let pressController = new AbortController();
  let wasDragged = false;

  const startPress = (downEvent: PointerEvent) => {
    // The handle of a row stands in an area of its own.
    downEvent.stopPropagation();
    wasDragged = false;
    if (!latestProps.current.isEnabled || !downEvent.isPrimary || downEvent.button !== 0) return;
    const isMouse = downEvent.pointerType === 'mouse';
    const startDrag = () => {
      isDragging.current = true;
      wasDragged = true;
      latestProps.current.onDragStart();
    };
    const { longPressMs } = latestProps.current;
    const longPressTimer =
      isMouse || longPressMs === 0 ? undefined : systemClock.setTimeout(startDrag, longPressMs);
    const endPress = () => {
      pressController.abort();
      if (longPressTimer !== undefined) systemClock.clearTimeout(longPressTimer);
      if (isDragging.current) latestProps.current.onDragEnd();
      isDragging.current = false;
    };
    const movePointer = ({ clientY }: PointerEvent) => {
      const distance = clientY - downEvent.clientY;
      if (!isDragging.current && Math.abs(distance) > DRAG_THRESHOLD) {
        if (isMouse) startDrag();
        else endPress();
      }
      if (isDragging.current) latestProps.current.onDrag(distance, clientY);
    };
    pressController.abort();
    pressController = new AbortController();
    // Before the finger's first move, with which the page would begin to scroll.
    if (!isMouse && longPressMs === 0) startDrag();
    // A quick mouse is beyond the row with its first move.
    const { signal } = pressController;
    window.addEventListener('pointermove', movePointer, { signal });
    window.addEventListener('pointerup', endPress, { signal });
    window.addEventListener('pointercancel', endPress, { signal });
    window.addEventListener('contextmenu', (event) => event.preventDefault(), { signal });
  };

  const listenerController = new AbortController();
  const { signal } = listenerController;
  element.addEventListener('pointerdown', startPress, { signal });
  // Once something is lifted, the finger no longer scrolls the page.
  const preventPageScroll = (event: TouchEvent) => isDragging.current && event.preventDefault();
  element.addEventListener('touchmove', preventPageScroll, { passive: false, signal });
  // The end of a drag is no tap, and one on a handle is not meant for its row.
  const ignoreClickAfterDrag = (event: MouseEvent) => {
    if ((wasDragged || latestProps.current.longPressMs === 0) && event.detail > 0) event.stopPropagation();
  };
  element.addEventListener('click', ignoreClickAfterDrag, { capture: true, signal });
  return () => {
    pressController.abort();
    listenerController.abort();
  };
}
