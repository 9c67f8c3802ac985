import type { ExercisePlan } from '../../cloud/userProfile';
import type { DailyTarget } from '../../platform/DataCache';
import { decipher } from '../../platform/fieldCipher';
import { _onMillennialsChangeNumber, _onNumberWithCommas } from '../../platform/texts';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { LengthUnit } from '../../platform/units';

/** All goals in plain, in the cloud's units: what wasn't changed goes back as it came. */
export type Goals = ExercisePlan;

const FARTHEST = 99;

const usualGoals: Goals = {
  step: '5000',
  heat: '400',
  distance: '4',
  trainingTime: '30',
  standCount: '12',
  sportTime: '12',
};

/** By the field of the record that the phone keeps. */
const fieldOf = {
  step: 'step',
  heat: 'kilocalorie',
  distance: 'kilometre',
  trainingTime: 'moderateToHighIntensity',
  standCount: 'stand',
  sportTime: 'activityTargetTime',
} as const satisfies Record<keyof Goals, keyof DailyTarget>;

const goalNames = Object.keys(fieldOf) as (keyof Goals)[];

/** The goals of the cloud. One that it hasn't, or that nobody can read, stays as the phone has it. */
export async function readGoals(
  plan: Partial<ExercisePlan> | undefined,
  kept: DailyTarget,
  lengthUnit: LengthUnit,
): Promise<Goals> {
  if (!plan) return usualGoals;
  const values = goalNames.map(async (goal) => {
    const value = await decipher(plan[goal]);
    const isSet = Number.parseFloat(value ?? '') > 0;
    return [goal, isSet ? value : chosenGoal(goal, kept[fieldOf[goal]], lengthUnit)];
  });
  return Object.fromEntries(await Promise.all(values));
}

/** A goal as the user reads it. */
export function shownGoal(goal: keyof Goals, goals: Goals, lengthUnit: LengthUnit): string {
  const value = goals[goal];
  if (goal !== 'distance') return _onNumberWithCommas(value);
  const kilometres = Math.min(Number(value), FARTHEST);
  if (lengthUnit === LengthUnit.IN_MI)
    return Math.ceil(Number(UnitConvertTool._onConvertKmToMi(kilometres))).toFixed(1);
  return Number.isInteger(kilometres) ? kilometres.toFixed(1) : String(kilometres);
}

/** The same in the cloud's units. */
export function chosenGoal(goal: keyof Goals, shown: string, lengthUnit: LengthUnit): string {
  const value = String(_onMillennialsChangeNumber(shown));
  if (goal !== 'distance' || lengthUnit === LengthUnit.CM_KM) return value;
  const kilometres = UnitConvertTool._onConvertMiToKm(value);
  return Number(kilometres) > FARTHEST ? String(FARTHEST) : kilometres;
}

/** The record that the phone keeps of them, as they are shown. */
export function keptGoals(kept: DailyTarget, goals: Goals, lengthUnit: LengthUnit): DailyTarget {
  const texts = goalNames.map((goal) => [fieldOf[goal], shownGoal(goal, goals, lengthUnit)]);
  return { ...kept, ...Object.fromEntries(texts) };
}
