import { width } from '../../platform/windowSize';

/** Every size of the home tab follows the width of the window, two cards a row. */
export const blockWidth = width - 44;
export const cardWidth = (width - 60) / 2;
export const rowGap = 15;

export const cardPadding = 16;
export const contentWidth = cardWidth - 2 * cardPadding;
export const chartHeight = cardWidth / 4;

export const valueSize = width * 0.062;
export const pillLabelSize = width * 0.026;
/** Smaller on a narrow phone, where a card has little room beside its icon. */
export const headerSize = Math.min(width * 0.033, 12);
