import { phone } from '../../platform/phone';

/** Fits a wanted width to a whole number of columns; the last one may be up to a fifth short. */
export function bounceWidth(itemWidth: number, totalWidth?: number): number {
  const total = totalWidth || phone.window.width;
  if (itemWidth > total) return total;
  const remainder = total % itemWidth;
  if (remainder === 0) return itemWidth;
  const fullColumns = Math.floor(total / itemWidth);
  return total / (remainder / itemWidth >= 0.8 ? fullColumns + 1 : fullColumns);
}
