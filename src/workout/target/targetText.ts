/*
 * Builds the label, unit and list of choices for a workout target. `targetText` takes the value
 * and the unit from the same selected kind, so the two match.
 */
import type { TranslationKey } from '../../i18n/registers';
import { usesMiles } from '../../platform/distances';
import { _onNumberWithCommas } from '../../platform/texts';
import type { WorkoutTarget } from '../run/ExerciseCore';
import { SetTargetType } from '../SetTargetType';
import { targetValue } from './storedTarget';

export function targetUnit(kind: SetTargetType): TranslationKey {
  if (kind === SetTargetType.timeTarget) return 'hour';
  if (kind === SetTargetType.caloryTarget) return 'unit_kilocalorie';
  return usesMiles() ? 'mi' : 'kilometre';
}

/** As "Goal: 10.0km". */
export function targetText(
  target: WorkoutTarget,
  strings: (key: TranslationKey) => string,
  separator = ': ',
): string {
  const { topSelectType } = target;
  // Has to come first: for this kind, `targetValue` would give '0' and `targetUnit` would fall
  // through to a unit of distance.
  if (topSelectType === SetTargetType.noTarget) return strings('noTarget');
  return `${strings('target')}${separator}${targetValue(target)}${strings(targetUnit(topSelectType))}`;
}

/**
 * The index is shifted by one, so ten steps give '1.0' to '10.0', and the fifty calorie steps
 * stand for 100 to 5000.
 */
const steps = (count: number, text: (step: number) => string) =>
  Array.from({ length: count }, (_, index) => text(index + 1));

/** The values that a target can have. */
export function targetChoices(kind: SetTargetType): string[] {
  if (kind === SetTargetType.timeTarget) return steps(10, (hours) => `${hours}.0`);
  if (kind === SetTargetType.caloryTarget) return steps(50, (step) => _onNumberWithCommas(step * 100));
  return steps(99, (length) => `${length}.0`);
}
