import { createElement } from 'react';
import type { TextStyle, ViewStyle } from 'react-native';
import { getCurrentSession } from '../../cloud/UserSession';
import { systemClock, type Timer } from '../../platform/clock';
import { setToastHandler } from '../../platform/showToast';
import { WINDOW_WIDTH } from '../../platform/windowSize';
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

const SHORT_DURATION_MS = 2000;
const LONG_DURATION_MS = 3500;

const NOTICE_MS = 1000;
const MS_PER_LETTER = 55;

/** Ideographs say as much as several letters. */
function getReadingMs(text: string): number {
  const ideographs = text.match(/[\u3040-\u9fff\uac00-\ud7af]/g)?.length ?? 0;
  return NOTICE_MS + MS_PER_LETTER * (text.length + 2 * ideographs);
}

const defaultOptions = {
  hideOnPress: false,
  textStyle: {
    fontSize: 0.0374331550802139 * WINDOW_WIDTH,
    color: '#FFFFFF',
    fontWeight: FontWeight.FontWeight_400,
    fontFamily: FontFamily.Roboto_Regular,
    letterSpacing: LetterSpacing.ls_0_25,
  },
  containerStyle: {
    width: WINDOW_WIDTH - 44,
    borderRadius: 20,
    paddingVertical: 18,
    paddingHorizontal: 24,
    marginBottom: 122,
    backgroundColor: '#46464A',
  },
} satisfies ToastOptions;

let currentToast: { overlay: OverlayHandle; hideTimer: Timer } | undefined;

export function toastShort(text: string, options?: ToastOptions): void {
  toast(text, SHORT_DURATION_MS, options);
}

export function toastLong(text: string, options?: ToastOptions): void {
  toast(text, LONG_DURATION_MS, options);
}

/**
 * Shows a text above everything else, for that long or for as long as its words need. There is one toast at a time: a
 * new one replaces the old.
 */
export function toast(text: string, duration: number, options?: ToastOptions): void {
  toastHidden();
  const toastProps = { ...defaultOptions, duration: Math.max(duration, getReadingMs(text)), ...options };
  const overlay = openOverlay(
    'toast',
    createElement(ToastView, { ...toastProps, text, onHide: toastHidden }),
  );
  currentToast = { overlay, hideTimer: systemClock.setTimeout(toastHidden, toastProps.duration) };
}

export function toastHidden(): void {
  if (!currentToast) return;
  systemClock.clearTimeout(currentToast.hideTimer);
  currentToast.overlay.close();
  currentToast = undefined;
}

// What is told without a page concerns whoever is signed in.
setToastHandler((text) => {
  if (!getCurrentSession().hasEnded) toastShort(text);
});
