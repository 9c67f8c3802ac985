import { encryptFields } from '../../cloud/access/requestHelpers';
import type { ExercisePlan } from '../../cloud/userProfile';
import type { DailyTarget } from '../../platform/DataCache';
import { decryptValue } from '../../platform/fieldCipher';
import { _onMillennialsChangeNumber, _onNumberWithCommas } from '../../platform/texts';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { LengthUnit } from '../../platform/units';

/** Goals in plain, in the cloud's units. One that nobody can read is missing. */
export type Goals = Partial<ExercisePlan>;

const FARTHEST = 99;

const usualGoals: ExercisePlan = {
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

/** The goals of the cloud. One that it hasn't stays as the phone has it. */
export async function readGoals(
  plan: Partial<ExercisePlan> | undefined,
  kept: DailyTarget,
  lengthUnit: LengthUnit,
): Promise<Goals> {
  if (!plan) return usualGoals;
  const values = goalNames.map(async (goal) => {
    const value = await decryptValue(plan[goal]);
    if (plan[goal] && value === undefined) return [];
    const isSet = Number.parseFloat(value ?? '') > 0;
    return [[goal, isSet ? value : chosenGoal(goal, kept[fieldOf[goal]], lengthUnit)]];
  });
  return Object.fromEntries((await Promise.all(values)).flat());
}

/** The plan for the cloud, where all goals are one field: those that were not edited go back as they came. */
export async function editedPlan(
  plan: Partial<ExercisePlan> = {},
  goals: Goals,
  edited: Goals,
): Promise<Partial<ExercisePlan>> {
  const missing = Object.fromEntries(
    goalNames.filter((goal) => !plan[goal]).map((goal) => [goal, goals[goal]]),
  );
  return { ...plan, ...(await encryptFields({ ...missing, ...edited })) };
}

/** A goal as the user reads it; empty when nobody can. */
export function shownGoal(goal: keyof Goals, goals: Goals, lengthUnit: LengthUnit): string {
  const value = goals[goal];
  if (value === undefined) return '';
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
  const texts = goalNames.map((goal) => [
    fieldOf[goal],
    shownGoal(goal, goals, lengthUnit) || kept[fieldOf[goal]],
  ]);
  return { ...kept, ...Object.fromEntries(texts) };
}
