import { initialWindowMetrics } from 'react-native-safe-area-context';
import type { Phone } from '../../platform/phone';

/** Of a screen's header, below the status bar. */
export const headerHeight = 56;

const DEFAULT_MARGIN = 24;

/** Where the floating tab bar stands. On Android it keeps clear of the system's own buttons. */
export function getTabBarLayout({ os, window, insets = initialWindowMetrics?.insets }: Phone) {
  const systemButtonsHeight = os === 'ios' ? 0 : (insets?.bottom ?? 0);
  return {
    height: os === 'ios' ? 64 : 78,
    bottom: Math.max(DEFAULT_MARGIN, systemButtonsHeight),
    width: window.width - 40,
  };
}

/** What a tab leaves free at its end, so that its last line can be scrolled clear of the bar. */
export function getTabBottomPadding(phone: Phone): number {
  const { height, bottom } = getTabBarLayout(phone);
  return height + bottom + 16;
}
