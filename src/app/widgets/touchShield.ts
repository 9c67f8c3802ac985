import { createElement } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { isBrowser } from './isBrowser';
import { openOverlay } from './overlay/overlays';

/** Longest wait for the click that a browser makes of a touch after the finger has left. */
const lateClick = 350;
/** Longest pause within a double tap. Requests for a screen are refused for as long: taps must not get through before. */
export const doubleTap = 400;

/** Phones leave out a view that draws nothing, unless it says otherwise. A browser's field keeps the focus. */
const shieldProps = {
  collapsable: false,
  onMouseDown: (event: Event) => event.preventDefault(),
  style: StyleSheet.absoluteFill,
} as ViewProps;

const openShield = () => openOverlay('shield', createElement(View, shieldProps));

/**
 * What acts on touch-down is often gone before the finger is. A browser would give the rest of the touch to
 * whatever lies underneath, so an unseen layer takes it until the touch has ended.
 */
export function shieldRestOfTouch(): void {
  if (!isBrowser) return;
  const shield = openShield();
  const ending = new AbortController();
  const end = () => {
    ending.abort();
    shield.close();
  };
  const listening = { capture: true, signal: ending.signal };
  document.addEventListener('click', end, listening);
  document.addEventListener('pointercancel', end, listening);
  document.addEventListener('pointerup', () => setTimeout(end, lateClick), listening);
}

/** The second touch of a double tap is meant for what stood there at the first one. */
export function shieldSecondTouch(): void {
  const shield = openShield();
  setTimeout(shield.close, doubleTap);
}

/** On phones the next screen is still on its way when the second touch comes; browsers show it at once. */
export function shieldNextScreen(): void {
  if (isBrowser) shieldSecondTouch();
}
