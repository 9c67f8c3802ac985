/*
 * Picks a formula by target type, compares the measured figure with the target and reduces the
 * result to a whole percentage.
 */
import { usesMiles } from '../../../platform/distances';
import { _onMillennialsChangeNumber } from '../../../platform/texts';
import { UnitConvertTool } from '../../../platform/UnitConvertTool';
import { SetTargetType } from '../../SetTargetType';
import type { WorkoutTarget } from '../ExerciseCore';
import type { ExerciseState } from '../exerciseState';

type Figures = Pick<ExerciseState, 'distanceKm' | 'sportTimes' | 'calory'>;

/** Whole percent of the target, up to 100. */
export function targetProgress(target: WorkoutTarget, { distanceKm, sportTimes, calory }: Figures): number {
  // Hours are multiplied by 3600 to match times in seconds: 1800 seconds of a one-hour target give
  // 0.5, hence 50.
  const reached = {
    [SetTargetType.noTarget]: () => 0,
    [SetTargetType.distanceTarget]: () => distanceKm / kilometres(target.distanceValue),
    [SetTargetType.timeTarget]: () => sportTimes / (Math.trunc(Number(target.timValue)) * 3600),
    [SetTargetType.caloryTarget]: () => calory / Number(_onMillennialsChangeNumber(target.caloryValue)),
  }[target.topSelectType]();
  // Truncating keeps 99.9 at 99, so 100 isn't shown before the target is reached. The fallback
  // replaces NaN with 0.
  return Math.min(100, Math.trunc(reached * 100) || 0);
}

/**
 * With miles in use, the target is converted first, so that both sides of the division are in
 * kilometres.
 */
const kilometres = (value: string) => Number(usesMiles() ? UnitConvertTool._onConvertMiToKm(value) : value);
