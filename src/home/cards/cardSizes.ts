import { WINDOW_WIDTH } from '../../platform/windowSize';

/** All sizes on the home tab depend on the width of the window. There are two cards per row. */
export const rowWidth = WINDOW_WIDTH - 44;
export const cardWidth = (WINDOW_WIDTH - 60) / 2;
export const rowGap = 15;

export const cardPadding = 16;
export const contentWidth = cardWidth - 2 * cardPadding;
export const chartHeight = cardWidth / 4;

export const valueFontSize = WINDOW_WIDTH * 0.062;
export const pillLabelFontSize = WINDOW_WIDTH * 0.026;
/** Smaller on narrow phones, where a card has little space next to its icon. */
export const headerFontSize = Math.min(WINDOW_WIDTH * 0.033, 12);
