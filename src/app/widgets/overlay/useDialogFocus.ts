import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { AccessibilityInfo, type View } from 'react-native';
import { systemClock } from '../../../platform/clock';
import { isBrowser } from '../isBrowser';
import { getFocusedField } from '../TextInput';

export const getLayerId = (overlayId: number | '') => `layer-${overlayId}`;

/** Wait until the layer is visible, because the screen readers of phones ignore invisible elements. */
const SCREEN_READER_FOCUS_DELAY_MS = 250;

/**
 * In browsers, moves the focus into the overlay that blocks the screen, and back to the previous element after the
 * overlay has closed.
 */
export function useDialogFocus(overlayId: number | undefined): void {
  const previouslyFocusedElement = useRef<Element | null>(null);

  useLayoutEffect(() => {
    if (isBrowser && overlayId !== undefined) previouslyFocusedElement.current ??= document.activeElement;
  }, [overlayId]);

  useEffect(() => {
    if (!isBrowser) return;
    if (overlayId !== undefined) {
      moveFocusIntoLayer(overlayId);
    } else {
      moveFocusOutOfLayers(previouslyFocusedElement.current);
      previouslyFocusedElement.current = null;
    }
  }, [overlayId]);
}

function moveFocusIntoLayer(overlayId: number): void {
  const layer = document.getElementById(getLayerId(overlayId));
  if (!layer?.contains(document.activeElement)) focusElement(layer?.querySelector('[role=dialog]') ?? layer);
}

function moveFocusOutOfLayers(focusTarget: Element | null): void {
  const { activeElement, body } = document;
  // Move the focus even if a dialog that is fading out still has it.
  if (activeElement === body || activeElement?.closest(`[id^=${getLayerId('')}]`)) focusElement(focusTarget);
}

const focusElement = (element: Element | null | undefined) =>
  (element as HTMLElement | null | undefined)?.focus({ preventScroll: true });

/** On phones, moves the focus of the screen reader into the overlay that blocks the screen. */
export function useScreenReaderFocus(layerRef: RefObject<View | null>, hasFocus: boolean): void {
  useEffect(() => {
    if (isBrowser || !hasFocus) return undefined;
    const previouslyFocusedField = getFocusedField();
    const timer = systemClock.setTimeout(() => {
      const focusedField = getFocusedField();
      // If a text field in the layer has opened the keyboard, it already has the focus of the screen reader, too.
      if (!layerRef.current || (focusedField && focusedField !== previouslyFocusedField)) return;
      AccessibilityInfo.sendAccessibilityEvent(layerRef.current, 'focus');
    }, SCREEN_READER_FOCUS_DELAY_MS);
    return () => systemClock.clearTimeout(timer);
  }, [layerRef, hasFocus]);
}
