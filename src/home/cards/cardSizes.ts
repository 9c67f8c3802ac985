import { WINDOW_WIDTH } from '../../platform/windowSize';

/** Every size of the home tab follows the width of the window, two cards a row. */
export const rowWidth = WINDOW_WIDTH - 44;
export const cardWidth = (WINDOW_WIDTH - 60) / 2;
export const rowGap = 15;

export const cardPadding = 16;
export const contentWidth = cardWidth - 2 * cardPadding;
export const chartHeight = cardWidth / 4;

export const valueFontSize = WINDOW_WIDTH * 0.062;
export const pillLabelFontSize = WINDOW_WIDTH * 0.026;
/** Smaller on a narrow phone, where a card has little room beside its icon. */
export const headerFontSize = Math.min(WINDOW_WIDTH * 0.033, 12);
