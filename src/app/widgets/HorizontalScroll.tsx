import { type ComponentRef, useEffect, useRef } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';
import { isBrowser } from './isBrowser';

/** Minimum distance of a drag. If the mouse moves less, it's a click. */
const DRAG_THRESHOLD = 6;

/** Scrolls its content horizontally. In browsers, the user can also drag the content with the mouse. */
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
  // Otherwise the browser would start to drag an image.
  element.addEventListener('dragstart', (event) => event.preventDefault(), { signal });
  // Browsers send a click at the end of a drag. It must not count as a tap.
  const ignoreClickAfterDrag = (event: MouseEvent) =>
    wasDragged && event.detail > 0 && event.stopPropagation();
  element.addEventListener('click', ignoreClickAfterDrag, { capture: true, signal });
  return () => {
    dragController.abort();
    listenerController.abort();
  };
}
