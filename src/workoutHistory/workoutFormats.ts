import { Strings } from '../i18n/lookup';
import { formatDistance, usesMiles } from '../platform/distances';
import { _onNumberWithCommas } from '../platform/texts';

export const getDistanceUnitLabel = () => Strings(usesMiles() ? 'mi' : 'kilometre');

/**
 * Returns the exact total if the parts add up to the rounded one. The cloud rounds totals to hundredths of a kilometre,
 * which would be visible in miles.
 */
export function getExactTotal(roundedTotal: number, parts: readonly number[]): number {
  const sum = parts.reduce((total, part) => total + part, 0);
  return Math.abs(sum - roundedTotal) < 0.01 ? sum : roundedTotal;
}

const MIN_ABBREVIATED_KM = 100_000;

/** Formats the total distance of a month. Very long distances are in thousands. */
export function formatTotalDistance(kilometres: number): string {
  if (kilometres < MIN_ABBREVIATED_KM) return _onNumberWithCommas(formatDistance(kilometres));
  const thousands = usesMiles() ? formatDistance(kilometres / 1000) : Number(kilometres.toFixed(2)) / 1000;
  return `${thousands}k`;
}

/** Formats the distance of a workout in the list. */
export function formatDistanceWithUnit(kilometres: number): string {
  const unit = usesMiles() ? Strings('mi') : 'km';
  if (kilometres === 0) return `0${unit}`;
  return `${_onNumberWithCommas(formatDistance(kilometres))}${usesMiles() ? '' : ' '}${unit}`;
}

export const formatCount = (count: number) => (count >= 1000 ? `${count / 1000}k` : String(count));

export const formatCalories = (calories: number) =>
  calories >= 100_000 ? `${calories / 1000}k` : _onNumberWithCommas(calories);
