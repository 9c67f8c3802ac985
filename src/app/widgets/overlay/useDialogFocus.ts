import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { AccessibilityInfo, type View } from 'react-native';
import { systemClock } from '../../../platform/clock';
import { isBrowser } from '../isBrowser';
import { getFocusedField } from '../TextInput';

export const getLayerId = (overlayId: number | '') => `layer-${overlayId}`;

/** A layer has come in by then: a phone's screen reader doesn't go where nothing shows yet. */
const READER_FOCUS_DELAY_MS = 250;

/**
 * In a browser, takes the focus into the layer that has the user's attention, and back to where he was once there is
 * none.
 */
export function useDialogFocus(overlayId: number | undefined): void {
  const previousFocus = useRef<Element | null>(null);

  useLayoutEffect(() => {
    if (isBrowser && overlayId !== undefined) previousFocus.current ??= document.activeElement;
  }, [overlayId]);

  useEffect(() => {
    if (!isBrowser) return;
    if (overlayId === undefined) {
      const { activeElement, body } = document;
      // A dialog on its way out may have kept it.
      if (activeElement === body || activeElement?.closest(`[id^=${getLayerId('')}]`))
        focusElement(previousFocus.current);
      previousFocus.current = null;
      return;
    }
    const layer = document.getElementById(getLayerId(overlayId));
    if (!layer?.contains(document.activeElement))
      focusElement(layer?.querySelector('[role=dialog]') ?? layer);
  }, [overlayId]);
}

const focusElement = (element: Element | null | undefined) =>
  (element as HTMLElement | null | undefined)?.focus({ preventScroll: true });

/** On a phone, leads the screen reader into the layer that has the user's attention. */
export function useScreenReaderFocus(layer: RefObject<View | null>, hasFocus: boolean): void {
  useEffect(() => {
    if (isBrowser || !hasFocus) return undefined;
    const previousField = getFocusedField();
    const timer = systemClock.setTimeout(() => {
      const field = getFocusedField();
      // A field in there that has taken the keyboard has the reader, too.
      if (!layer.current || (field && field !== previousField)) return;
      AccessibilityInfo.sendAccessibilityEvent(layer.current, 'focus');
    }, READER_FOCUS_DELAY_MS);
    return () => systemClock.clearTimeout(timer);
  }, [layer, hasFocus]);
}
