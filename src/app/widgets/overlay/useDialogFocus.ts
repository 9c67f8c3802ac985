import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { AccessibilityInfo, type View } from 'react-native';
import { systemClock } from '../../../platform/clock';
import { isBrowser } from '../isBrowser';
import { fieldWithKeyboard } from '../TextInput';

export const layerId = (overlay: number | '') => `layer-${overlay}`;

/** A layer has come in by then: a phone's screen reader doesn't go where nothing shows yet. */
const SHOWN_MS = 250;

/**
 * In a browser, takes the focus into the layer that has the user's attention, and back to where he was once there is
 * none.
 */
export function useDialogFocus(overlay: number | undefined): void {
  const before = useRef<Element | null>(null);

  useLayoutEffect(() => {
    if (isBrowser && overlay !== undefined) before.current ??= document.activeElement;
  }, [overlay]);

  useEffect(() => {
    if (!isBrowser) return;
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

/** On a phone, leads the screen reader into the layer that has the user's attention. */
export function useReaderFocus(layer: RefObject<View | null>, isAsking: boolean): void {
  useEffect(() => {
    if (isBrowser || !isAsking) return undefined;
    const fieldBefore = fieldWithKeyboard();
    const timer = systemClock.setTimeout(() => {
      const field = fieldWithKeyboard();
      // A field in there that has taken the keyboard has the reader, too.
      if (!layer.current || (field && field !== fieldBefore)) return;
      AccessibilityInfo.sendAccessibilityEvent(layer.current, 'focus');
    }, SHOWN_MS);
    return () => systemClock.clearTimeout(timer);
  }, [layer, isAsking]);
}
