import { type ComponentRef, useEffect, useRef } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';
import { isBrowser } from './isBrowser';

/** A mouse that moves less is only clicking. */
const restRange = 6;

/** Scrolls from side to side, in browsers also under a mouse that drags it. */
export function SideScroll(props: ScrollViewProps) {
  const view = useRef<ComponentRef<typeof ScrollView>>(null);
  useEffect(() => {
    if (isBrowser) return dragByMouse(view.current?.getScrollableNode() as HTMLElement);
  }, []);
  return <ScrollView ref={view} horizontal showsHorizontalScrollIndicator={false} {...props} />;
}

function dragByMouse(element: HTMLElement): () => void {
  let press = new AbortController();
  let wasDragged = false;

  const start = (down: PointerEvent) => {
    wasDragged = false;
    if (down.pointerType !== 'mouse' || down.button !== 0) return;
    const from = element.scrollLeft;
    const move = ({ clientX }: PointerEvent) => {
      const distance = down.clientX - clientX;
      wasDragged ||= Math.abs(distance) > restRange;
      if (wasDragged) element.scrollLeft = from + distance;
    };
    press.abort();
    press = new AbortController();
    const { signal } = press;
    window.addEventListener('pointermove', move, { signal });
    window.addEventListener('pointerup', () => press.abort(), { signal });
  };

  const listening = new AbortController();
  const { signal } = listening;
  element.addEventListener('pointerdown', start, { signal });
  // The browser would drag the pictures away.
  element.addEventListener('dragstart', (event) => event.preventDefault(), { signal });
  // The end of a drag is no tap.
  const dropTap = (event: MouseEvent) => wasDragged && event.detail > 0 && event.stopPropagation();
  element.addEventListener('click', dropTap, { capture: true, signal });
  return () => {
    press.abort();
    listening.abort();
  };
}
