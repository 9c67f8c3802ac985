import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import { systemClock } from '../../../platform/clock';
import type { DragAreaProps } from './dragAreaProps';

/** If a finger or a mouse moves further than this, it's no long press. */
const DRAG_THRESHOLD = 6;

/**
 * Starts a drag when the user presses its content for a while, or drags it with the mouse. The usual gesture handlers
 * would keep the screen from scrolling when a touch starts here.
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
      // Ends the press when a drag starts.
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
    // Don't start a drag of the row, too. Its handle has its own drag area inside that of the row.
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
    const handlePointerMove = ({ clientY }: PointerEvent) => {
      const distance = clientY - downEvent.clientY;
      if (!isDragging.current && Math.abs(distance) > DRAG_THRESHOLD) {
        if (isMouse) startDrag();
        else endPress();
      }
      if (isDragging.current) latestProps.current.onDrag(distance, clientY);
    };
    pressController.abort();
    pressController = new AbortController();
    // Start before the finger moves, because the browser would start to scroll with its first movement.
    if (!isMouse && longPressMs === 0) startDrag();
    // Listen on the window, because a fast mouse leaves the row with its first movement.
    const { signal } = pressController;
    window.addEventListener('pointermove', handlePointerMove, { signal });
    window.addEventListener('pointerup', endPress, { signal });
    window.addEventListener('pointercancel', endPress, { signal });
    window.addEventListener('contextmenu', (event) => event.preventDefault(), { signal });
  };

  const listenerController = new AbortController();
  const { signal } = listenerController;
  element.addEventListener('pointerdown', startPress, { signal });
  // During a drag, the finger must not scroll the page.
  const preventPageScroll = (event: TouchEvent) => isDragging.current && event.preventDefault();
  element.addEventListener('touchmove', preventPageScroll, { passive: false, signal });
  // Ignore the click at the end of a drag. A tap on a handle must not press its row, either.
  const ignoreClickAfterDrag = (event: MouseEvent) => {
    if ((wasDragged || latestProps.current.longPressMs === 0) && event.detail > 0) event.stopPropagation();
  };
  element.addEventListener('click', ignoreClickAfterDrag, { capture: true, signal });
  return () => {
    pressController.abort();
    listenerController.abort();
  };
}
