import { createElement } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { isBrowser } from './isBrowser';
import { openOverlay } from './overlay/overlays';

/** Maximum delay of the click that a browser sends after the finger has been lifted. */
const MAX_CLICK_DELAY_MS = 350;
/**
 * Two taps within this time are a double tap. Navigation is rejected for the same time after a screen was opened, so
 * don't block taps for a shorter time: a button could then be pressed without effect.
 */
export const DOUBLE_TAP_MS = 400;

/** Keeps phones from removing the view, which draws nothing, and keeps the focus in a browser's text field. */
const blockerProps = {
  collapsable: false,
  onMouseDown: (event: Event) => event.preventDefault(),
  style: StyleSheet.absoluteFill,
} as ViewProps;

const openTouchBlocker = () => openOverlay('touchBlocker', createElement(View, blockerProps));

/**
 * Covers the app with an invisible layer until the current touch has ended. Buttons that react on touch-down often
 * disappear before the finger is lifted. A browser would then send the rest of the touch to whatever is below them.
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
  document.addEventListener(
    'pointerup',
    () => setTimeout(removeBlocker, MAX_CLICK_DELAY_MS),
    listenerOptions,
  );
}

/** Ignores the second tap of a double tap, because it was meant for what was there at the first tap. */
export function blockSecondTap(): void {
  const touchBlocker = openTouchBlocker();
  setTimeout(touchBlocker.close, DOUBLE_TAP_MS);
}

/**
 * Calls `blockSecondTap`, but only in browsers, which show the next screen at once. On phones, it's still sliding in
 * when the second tap comes.
 */
export function blockSecondTapInBrowser(): void {
  if (isBrowser) blockSecondTap();
}
