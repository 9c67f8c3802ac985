import { phone } from '../../platform/phone';

/** Fits a wanted width to a whole number of columns; the last one may be up to a fifth short. */
export function bounceWidth(itemWidth: number, totalWidth?: number): number {
  const total = totalWidth || phone.window.width;
  if (itemWidth > total) return total;
  const rest = total % itemWidth;
  if (rest === 0) return itemWidth;
  const whole = Math.floor(total / itemWidth);
  return total / (rest / itemWidth >= 0.8 ? whole + 1 : whole);
}
