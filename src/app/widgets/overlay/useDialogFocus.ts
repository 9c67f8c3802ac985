import { useEffect, useLayoutEffect, useRef } from 'react';
import { inBrowser } from '../inBrowser';

export const layerId = (overlay: number | '') => `layer-${overlay}`;

/** Takes the focus into the layer that has the user's attention, and back to where he was once there is none. */
export function useDialogFocus(overlay: number | undefined): void {
  const before = useRef<Element | null>(null);

  useLayoutEffect(() => {
    if (inBrowser && overlay !== undefined) before.current ??= document.activeElement;
  }, [overlay]);

  useEffect(() => {
    if (!inBrowser) return;
    if (overlay === undefined) {
      const { activeElement, body } = document;
      // A dialog on its way out may have kept it.
      if (activeElement === body || activeElement?.closest(`[id^=${layerId('')}]`)) focus(before.current);
      before.current = null;
      return;
    }
    const layer = document.getElementById(layerId(overlay));
    if (!layer?.contains(document.activeElement)) focus(layer?.querySelector('[role=dialog]') ?? layer);
  }, [overlay]);
}

const focus = (element: Element | null | undefined) =>
  (element as HTMLElement | null | undefined)?.focus({ preventScroll: true });
