import { initialWindowMetrics } from 'react-native-safe-area-context';
import type { Phone } from '../../platform/phone';

/** Of a screen's header, below the status bar. */
export const headerHeight = 56;

const usualMargin = 24;

/** Where the floating tab bar stands. On Android it keeps clear of the system's own buttons. */
export function tabBarGeometry({ kind, window, insets = initialWindowMetrics?.insets }: Phone) {
  const systemButtons = kind === 'ios' ? 0 : (insets?.bottom ?? 0);
  return {
    height: kind === 'ios' ? 64 : 78,
    bottom: Math.max(usualMargin, systemButtons),
    width: window.width - 40,
  };
}

/** What a tab leaves free at its end, so that its last line can be scrolled clear of the bar. */
export function spaceBelowTab(phone: Phone): number {
  const { height, bottom } = tabBarGeometry(phone);
  return height + bottom + 16;
}
