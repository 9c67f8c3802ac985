import { createElement } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { isBrowser } from './isBrowser';
import { openOverlay } from './overlay/overlays';

/** Longest wait for the click that a browser makes of a touch after the finger has left. */
const LATE_CLICK_MS = 350;
/** Longest pause within a double tap. Requests for a screen are refused for as long: taps must not get through before. */
export const DOUBLE_TAP_MS = 400;

/** Phones leave out a view that draws nothing, unless it says otherwise. A browser's field keeps the focus. */
const blockerProps = {
  collapsable: false,
  onMouseDown: (event: Event) => event.preventDefault(),
  style: StyleSheet.absoluteFill,
} as ViewProps;

const openTouchBlocker = () => openOverlay('touchBlocker', createElement(View, blockerProps));

/**
 * What acts on touch-down is often gone before the finger is. A browser would give the rest of the touch to
 * whatever lies underneath, so an unseen layer takes it until the touch has ended.
 */
export function blockRestOfTouch(): void {
  if (!isBrowser) return;
  const touchBlocker = openTouchBlocker();
  const listenerController = new AbortController();
  const removeBlocker = () => {
    listenerController.abort();
    touchBlocker.close();
  };
  const listenerOptions = { capture: true, signal: listenerController.signal };
  document.addEventListener('click', removeBlocker, listenerOptions);
  document.addEventListener('pointercancel', removeBlocker, listenerOptions);
  document.addEventListener('pointerup', () => setTimeout(removeBlocker, LATE_CLICK_MS), listenerOptions);
}

/** The second touch of a double tap is meant for what stood there at the first one. */
export function blockSecondTap(): void {
  const touchBlocker = openTouchBlocker();
  setTimeout(touchBlocker.close, DOUBLE_TAP_MS);
}

/** On phones the next screen is still on its way when the second touch comes; browsers show it at once. */
export function blockSecondTapInBrowser(): void {
  if (isBrowser) blockSecondTap();
}
