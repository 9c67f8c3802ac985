/*
 * Turns a target into the text, unit and choices that the user sees. Values stay texts in the
 * stored format, so a selected option can be saved as it is.
 */
import type { TranslationKey } from '../../i18n/registers';
import { usesMiles } from '../../platform/distances';
import { _onNumberWithCommas } from '../../platform/texts';
import type { WorkoutTarget } from '../run/WorkoutModel';
import { SetTargetType } from '../SetTargetType';
import { getTargetValue } from './targetStorage';

export function getTargetUnitKey(targetType: SetTargetType): TranslationKey {
  if (targetType === SetTargetType.timeTarget) return 'hour';
  if (targetType === SetTargetType.caloryTarget) return 'unit_kilocalorie';
  // Also reached for `noTarget`, which has no unit of its own; `formatTarget` returns before it
  // asks for one.
  return usesMiles() ? 'mi' : 'kilometre';
}

/** Returns a text such as "Goal: 10.0km". */
export function formatTarget(
  target: WorkoutTarget,
  translate: (key: TranslationKey) => string,
  separator = ': ',
): string {
  const { topSelectType } = target;
  if (topSelectType === SetTargetType.noTarget) return translate('noTarget');
  return `${translate('target')}${separator}${getTargetValue(target)}${translate(getTargetUnitKey(topSelectType))}`;
}

/**
 * Counts from 1, so zero is not among the options: time runs from '1.0' to '10.0', distance from
 * '1.0' to '99.0', and calories from 100 to 5000 in steps of 100.
 */
const createOptions = (count: number, format: (step: number) => string) =>
  Array.from({ length: count }, (_, index) => format(index + 1));

/** Returns the values that the user can select for a type of target. */
export function getTargetOptions(targetType: SetTargetType): string[] {
  if (targetType === SetTargetType.timeTarget) return createOptions(10, (hours) => `${hours}.0`);
  if (targetType === SetTargetType.caloryTarget)
    return createOptions(50, (step) => _onNumberWithCommas(step * 100));
  return createOptions(99, (distance) => `${distance}.0`);
}
