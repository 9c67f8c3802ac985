import { Strings } from '../i18n/lookup';
import { formatDistance, usesMiles } from '../platform/distances';
import { _onNumberWithCommas } from '../platform/texts';

export const getDistanceUnitLabel = () => Strings(usesMiles() ? 'mi' : 'kilometre');

/** The cloud rounds a sum to hundredths of a kilometre, which shows in miles. The parts that make it up are exact. */
export function getExactSum(rounded: number, parts: readonly number[]): number {
  const sum = parts.reduce((total, part) => total + part, 0);
  return Math.abs(sum - rounded) < 0.01 ? sum : rounded;
}

const MAX_FULL_KILOMETRES = 100_000;

/** The sum of a month: very long ones in thousands. */
export function formatTotalDistance(kilometres: number): string {
  if (kilometres < MAX_FULL_KILOMETRES) return _onNumberWithCommas(formatDistance(kilometres));
  const thousands = usesMiles() ? formatDistance(kilometres / 1000) : Number(kilometres.toFixed(2)) / 1000;
  return `${thousands}k`;
}

/** The way of one workout in the list. */
export function formatDistanceWithUnit(kilometres: number): string {
  const unit = usesMiles() ? Strings('mi') : 'km';
  if (kilometres === 0) return `0${unit}`;
  return `${_onNumberWithCommas(formatDistance(kilometres))}${usesMiles() ? '' : ' '}${unit}`;
}

export const formatCount = (count: number) => (count >= 1000 ? `${count / 1000}k` : String(count));

export const formatCalories = (calories: number) =>
  calories >= 100_000 ? `${calories / 1000}k` : _onNumberWithCommas(calories);
