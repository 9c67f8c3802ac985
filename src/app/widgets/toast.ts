import { createElement } from 'react';
import type { TextStyle, ViewStyle } from 'react-native';
import { getCurrentSession } from '../../cloud/UserSession';
import { systemClock, type Timer } from '../../platform/clock';
import { setToastHandler } from '../../platform/showToast';
import { width } from '../../platform/windowSize';
import { FontFamily, FontWeight, LetterSpacing } from '../theme/enumerations';
import { type OverlayHandle, openOverlay } from './overlay/overlays';
import { type ToastPosition, ToastView } from './ToastView';

export interface ToastOptions {
  position?: ToastPosition;
  /** Replaces the usual container whole: width, margins, corners and colour. */
  containerStyle?: ViewStyle;
  /** Replaces the usual text style whole. */
  textStyle?: TextStyle;
  duration?: number;
  hideOnPress?: boolean;
}

const shortDuration = 2000;
const longDuration = 3500;

const timeToNotice = 1000;
const timePerLetter = 55;

/** Ideographs say as much as several letters. */
function readingTime(text: string): number {
  const ideographs = text.match(/[\u3040-\u9fff\uac00-\ud7af]/g)?.length ?? 0;
  return timeToNotice + timePerLetter * (text.length + 2 * ideographs);
}

const usualLook = {
  hideOnPress: false,
  textStyle: {
    fontSize: 0.0374331550802139 * width,
    color: '#FFFFFF',
    fontWeight: FontWeight.FontWeight_400,
    fontFamily: FontFamily.Roboto_Regular,
    letterSpacing: LetterSpacing.ls_0_25,
  },
  containerStyle: {
    width: width - 44,
    borderRadius: 20,
    paddingVertical: 18,
    paddingHorizontal: 24,
    marginBottom: 122,
    backgroundColor: '#46464A',
  },
} satisfies ToastOptions;

let shown: { overlay: OverlayHandle; end: Timer } | undefined;

export function toastShort(text: string, options?: ToastOptions): void {
  toast(text, shortDuration, options);
}

export function toastLong(text: string, options?: ToastOptions): void {
  toast(text, longDuration, options);
}

/**
 * Shows a text above everything else, for that long or for as long as its words need. There is one toast at a time: a
 * new one replaces the old.
 */
export function toast(text: string, duration: number, options?: ToastOptions): void {
  toastHidden();
  const look = { ...usualLook, duration: Math.max(duration, readingTime(text)), ...options };
  const overlay = openOverlay('toast', createElement(ToastView, { ...look, text, onHide: toastHidden }));
  shown = { overlay, end: systemClock.setTimeout(toastHidden, look.duration) };
}

export function toastHidden(): void {
  if (!shown) return;
  systemClock.clearTimeout(shown.end);
  shown.overlay.close();
  shown = undefined;
}

// What is told without a page concerns whoever is signed in.
setToastHandler((text) => {
  if (!getCurrentSession().hasEnded) toastShort(text);
});
