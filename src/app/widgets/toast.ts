import { createElement } from 'react';
import { AppState, type TextStyle, type ViewStyle } from 'react-native';
import { getCurrentSession } from '../../cloud/UserSession';
import { systemClock } from '../../platform/clock';
import { setToastHandler } from '../../platform/showToast';
import { waitForForeground } from '../../platform/waitForForeground';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { FontFamily, FontWeight, LetterSpacing } from '../theme/enumerations';
import { type OverlayHandle, openOverlay } from './overlay/overlays';
import { type ToastPosition, ToastView } from './ToastView';

export interface ToastOptions {
  position?: ToastPosition;
  /** Replaces the default container style completely: width, margins, corners and colour. */
  containerStyle?: ViewStyle;
  /** Replaces the default text style completely. */
  textStyle?: TextStyle;
  duration?: number;
  hideOnPress?: boolean;
}

const SHORT_DURATION_MS = 2000;
const LONG_DURATION_MS = 3500;

const REACTION_TIME_MS = 1000;
const MS_PER_LETTER = 55;

/**
 * Returns how long it takes to notice and read a text. Chinese, Japanese and Korean characters count as several
 * letters.
 */
function getReadingTimeMs(text: string): number {
  const ideographs = text.match(/[\u3040-\u9fff\uac00-\ud7af]/g)?.length ?? 0;
  return REACTION_TIME_MS + MS_PER_LETTER * (text.length + 2 * ideographs);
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

let currentToast: OverlayHandle | undefined;

export function toastShort(text: string, options?: ToastOptions): void {
  toast(text, SHORT_DURATION_MS, options);
}

export function toastLong(text: string, options?: ToastOptions): void {
  toast(text, LONG_DURATION_MS, options);
}

/**
 * Shows a text above everything else for the given duration, or longer if it takes longer to read. A new toast replaces
 * the previous one. A toast that is created in the background appears when the user returns.
 */
export function toast(text: string, duration: number, options?: ToastOptions): void {
  toastHidden();
  const toastProps = { ...defaultOptions, duration: Math.max(duration, getReadingTimeMs(text)), ...options };
  const overlay = openOverlay(
    'toast',
    createElement(ToastView, { ...toastProps, text, onHide: toastHidden }),
  );
  currentToast = overlay;
  const hideLater = () => systemClock.setTimeout(overlay.close, toastProps.duration);
  if (AppState.currentState === 'background') void waitForForeground().then(hideLater);
  else hideLater();
}

/** Hides the current toast, if there is one. */
export function toastHidden(): void {
  currentToast?.close();
}

// Ignore toasts from code without a screen after the session has ended. They were meant for its user.
setToastHandler((text) => {
  if (!getCurrentSession().hasEnded) toastShort(text);
});
