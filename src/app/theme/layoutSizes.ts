import { initialWindowMetrics } from 'react-native-safe-area-context';
import type { Phone } from '../../platform/phone';

/** Height of a screen's header, without the status bar. */
export const headerHeight = 56;

const DEFAULT_MARGIN = 24;

/**
 * Returns the size and position of the floating tab bar. On Android, it's placed above the system's navigation buttons.
 */
export function getTabBarLayout({ os, window, insets = initialWindowMetrics?.insets }: Phone) {
  const systemButtonsHeight = os === 'ios' ? 0 : (insets?.bottom ?? 0);
  return {
    height: os === 'ios' ? 64 : 78,
    bottom: Math.max(DEFAULT_MARGIN, systemButtonsHeight),
    width: window.width - 40,
  };
}

/**
 * Returns the space to leave free at the end of a tab's content, so that users can scroll its last line above the tab
 * bar.
 */
export function getTabBottomPadding(phone: Phone): number {
  const { height, bottom } = getTabBarLayout(phone);
  return height + bottom + 16;
}
