import { createElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { inBrowser } from './inBrowser';
import { openOverlay } from './overlay/overlays';

/** Longest wait for the click that a browser makes of a touch after the finger has left. */
const lateClick = 350;

/**
 * What acts on touch-down is often gone before the finger is. A browser would give the rest of the touch to
 * whatever lies underneath, so an unseen layer takes it until the touch has ended.
 */
export function shieldRestOfTouch(): void {
  if (!inBrowser) return;
  const shield = openOverlay('shield', createElement(View, { style: StyleSheet.absoluteFill }));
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
