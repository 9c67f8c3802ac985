import { Strings } from '../i18n/lookup';
import { formatDistance, usesMiles } from '../platform/distances';
import { _onNumberWithCommas } from '../platform/texts';

export const getDistanceUnitLabel = () => Strings(usesMiles() ? 'mi' : 'kilometre');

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
