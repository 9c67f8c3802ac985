import { phone } from '../../platform/phone';

/**
 * Adjusts an item's width so that a whole number of items fits into the total width. The number is rounded up if the
 * last item would have at least 80% of its width.
 */
export function bounceWidth(itemWidth: number, totalWidth?: number): number {
  const total = totalWidth || phone.window.width;
  if (itemWidth > total) return total;
  const remainder = total % itemWidth;
  if (remainder === 0) return itemWidth;
  const fullColumns = Math.floor(total / itemWidth);
  return total / (remainder / itemWidth >= 0.8 ? fullColumns + 1 : fullColumns);
}
