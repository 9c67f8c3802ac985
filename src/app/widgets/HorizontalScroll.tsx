import { type ComponentRef, useEffect, useRef } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';
import { isBrowser } from './isBrowser';

/** A mouse that moves less is only clicking. */
const DRAG_THRESHOLD = 6;

/** Scrolls from side to side, in browsers also under a mouse that drags it. */
export function HorizontalScroll(props: ScrollViewProps) {
  const scrollViewRef = useRef<ComponentRef<typeof ScrollView>>(null);
  useEffect(() => {
    if (isBrowser) return enableMouseDrag(scrollViewRef.current?.getScrollableNode() as HTMLElement);
  }, []);
  return <ScrollView ref={scrollViewRef} horizontal showsHorizontalScrollIndicator={false} {...props} />;
}

function enableMouseDrag(element: HTMLElement): () => void {
  let dragController = new AbortController();
  let wasDragged = false;

  const startDrag = (downEvent: PointerEvent) => {
    wasDragged = false;
    if (downEvent.pointerType !== 'mouse' || downEvent.button !== 0) return;
    const startScrollLeft = element.scrollLeft;
    const updateDrag = ({ clientX }: PointerEvent) => {
      const distance = downEvent.clientX - clientX;
      wasDragged ||= Math.abs(distance) > DRAG_THRESHOLD;
      if (wasDragged) element.scrollLeft = startScrollLeft + distance;
    };
    dragController.abort();
    dragController = new AbortController();
    const { signal } = dragController;
    window.addEventListener('pointermove', updateDrag, { signal });
    window.addEventListener('pointerup', () => dragController.abort(), { signal });
  };

  const listenerController = new AbortController();
  const { signal } = listenerController;
  element.addEventListener('pointerdown', startDrag, { signal });
  // The browser would drag the pictures away.
  element.addEventListener('dragstart', (event) => event.preventDefault(), { signal });
  // The end of a drag is no tap.
  const ignoreClickAfterDrag = (event: MouseEvent) =>
    wasDragged && event.detail > 0 && event.stopPropagation();
  element.addEventListener('click', ignoreClickAfterDrag, { capture: true, signal });
  return () => {
    dragController.abort();
    listenerController.abort();
  };
}
