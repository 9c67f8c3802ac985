/*
 * Divides what has been achieved by the workout's target, whose type selects the formula, and
 * turns the fraction into a percentage.
 */
import { usesMiles } from '../../../platform/distances';
import { _onMillennialsChangeNumber } from '../../../platform/texts';
import { UnitConvertTool } from '../../../platform/UnitConvertTool';
import { SetTargetType } from '../../SetTargetType';
import type { WorkoutTarget } from '../WorkoutModel';
import type { WorkoutState } from '../workoutState';

type MeasuredValues = Pick<WorkoutState, 'distanceKm' | 'sportTimes' | 'calory'>;

/** Returns the progress towards the target in whole percent, up to 100. */
export function getTargetProgress(
  target: WorkoutTarget,
  { distanceKm, sportTimes, calory }: MeasuredValues,
): number {
  // The table holds functions, so only the chosen formula runs and the strings of other targets
  // aren't parsed.
  const reachedFraction = {
    [SetTargetType.noTarget]: () => 0,
    [SetTargetType.distanceTarget]: () => distanceKm / toKilometres(target.distanceValue),
    [SetTargetType.timeTarget]: () => sportTimes / (Math.trunc(Number(target.timValue)) * 3600),
    [SetTargetType.caloryTarget]: () => calory / Number(_onMillennialsChangeNumber(target.caloryValue)),
  }[target.topSelectType]();
  // NaN, as from 0 / 0, becomes 0, while a positive value over a zero target gives Infinity and is
  // capped at 100.
  return Math.min(100, Math.trunc(reachedFraction * 100) || 0);
}

/**
 * Target distances are entered in the user's unit, but progress is measured in kilometres.
 */
const toKilometres = (value: string) => Number(usesMiles() ? UnitConvertTool._onConvertMiToKm(value) : value);
