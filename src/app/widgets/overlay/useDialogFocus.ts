import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { AccessibilityInfo, type View } from 'react-native';
import { systemClock } from '../../../platform/clock';
import { isBrowser } from '../isBrowser';
import { getFocusedField } from '../TextInput';

export const getLayerId = (overlayId: number | '') => `layer-${overlayId}`;

/** Wait until the layer is visible, because the screen readers of phones ignore invisible elements. */
const READER_FOCUS_DELAY_MS = 250;

/**
 * In browsers, moves the focus into the overlay that blocks the screen, and back to the previous element after the
 * overlay has closed.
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
      // Move the focus even if a dialog that is fading out still has it.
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

/** On phones, moves the focus of the screen reader into the overlay that blocks the screen. */
export function useScreenReaderFocus(layer: RefObject<View | null>, hasFocus: boolean): void {
  useEffect(() => {
    if (isBrowser || !hasFocus) return undefined;
    const previousField = getFocusedField();
    const timer = systemClock.setTimeout(() => {
      const field = getFocusedField();
      // If a text field in the layer has opened the keyboard, it already has the focus of the screen reader, too.
      if (!layer.current || (field && field !== previousField)) return;
      AccessibilityInfo.sendAccessibilityEvent(layer.current, 'focus');
    }, READER_FOCUS_DELAY_MS);
    return () => systemClock.clearTimeout(timer);
  }, [layer, hasFocus]);
}
