import { encryptFields } from '../../cloud/access/requestHelpers';
import type { ExercisePlan } from '../../cloud/userProfile';
import type { DailyTarget } from '../../platform/DataCache';
import { decryptValue } from '../../platform/fieldCipher';
import { _onMillennialsChangeNumber, _onNumberWithCommas } from '../../platform/texts';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { LengthUnit } from '../../platform/units';
import { omitUndefined } from '../person/personalProfile';

/** Decrypted goals in the cloud's units. Goals that can't be decrypted are left out. */
export type Goals = Partial<ExercisePlan>;

const MAX_DISTANCE_KM = 99;

const defaultGoals: ExercisePlan = {
  step: '5000',
  heat: '400',
  distance: '4',
  trainingTime: '30',
  standCount: '12',
  sportTime: '12',
};

/** Maps each goal to its field in the goals that are saved on the phone. */
const dailyTargetKeys = {
  step: 'step',
  heat: 'kilocalorie',
  distance: 'kilometre',
  trainingTime: 'moderateToHighIntensity',
  standCount: 'stand',
  sportTime: 'activityTargetTime',
} as const satisfies Record<keyof Goals, keyof DailyTarget>;

const goalKeys = Object.keys(dailyTargetKeys) as (keyof Goals)[];

/**
 * Decrypts the goals from the cloud. A goal that isn't set there is taken from `savedTarget`. If the cloud has no goals
 * at all, returns the default goals.
 */
export async function decryptGoals(
  plan: Partial<ExercisePlan> | undefined,
  savedTarget: DailyTarget,
  lengthUnit: LengthUnit,
): Promise<Goals> {
  if (!plan) return defaultGoals;
  const goalEntryPromises = goalKeys.map(async (goalKey) => {
    const value = await decryptValue(plan[goalKey]);
    const isUnreadable = plan[goalKey] && value === undefined;
    if (isUnreadable || Number.parseFloat(value ?? '') > 0) return [goalKey, value];
    return [goalKey, parseGoal(goalKey, savedTarget[dailyTargetKeys[goalKey]], lengthUnit)];
  });
  return omitUndefined(Object.fromEntries(await Promise.all(goalEntryPromises)));
}

/**
 * Returns the goals to upload. They always include the unedited ones, because the cloud stores all goals in one field.
 * Goals that are in `plan` already are sent back unchanged.
 */
export async function createUpdatedPlan(
  plan: Partial<ExercisePlan> = {},
  savedGoals: Goals,
  changedGoals: Goals,
): Promise<Partial<ExercisePlan>> {
  const missingGoals = Object.fromEntries(
    goalKeys.filter((goalKey) => !plan[goalKey]).map((goalKey) => [goalKey, savedGoals[goalKey]]),
  );
  return { ...plan, ...(await encryptFields({ ...missingGoals, ...changedGoals })) };
}

/** Returns the value of a goal as text for the user, or an empty string if it couldn't be decrypted. */
export function formatGoal(goalKey: keyof Goals, goals: Goals, lengthUnit: LengthUnit): string {
  const value = goals[goalKey];
  if (value === undefined) return '';
  if (goalKey !== 'distance') return _onNumberWithCommas(value);
  const kilometres = Math.min(Number(value), MAX_DISTANCE_KM);
  if (lengthUnit === LengthUnit.IN_MI)
    return Math.ceil(Number(UnitConvertTool._onConvertKmToMi(kilometres))).toFixed(1);
  return Number.isInteger(kilometres) ? kilometres.toFixed(1) : String(kilometres);
}

/** Converts a goal from the text that the user sees to a value in the cloud's units. */
export function parseGoal(goalKey: keyof Goals, text: string, lengthUnit: LengthUnit): string {
  const value = String(_onMillennialsChangeNumber(text));
  if (goalKey !== 'distance' || lengthUnit === LengthUnit.CM_KM) return value;
  const kilometres = UnitConvertTool._onConvertMiToKm(value);
  return Number(kilometres) > MAX_DISTANCE_KM ? String(MAX_DISTANCE_KM) : kilometres;
}

/** Returns the goals in the format that is saved on the phone: as the texts that the user sees. */
export function toDailyTarget(savedTarget: DailyTarget, goals: Goals, lengthUnit: LengthUnit): DailyTarget {
  const dailyTargetEntries = goalKeys.map((goalKey) => [
    dailyTargetKeys[goalKey],
    formatGoal(goalKey, goals, lengthUnit) || savedTarget[dailyTargetKeys[goalKey]],
  ]);
  return { ...savedTarget, ...Object.fromEntries(dailyTargetEntries) };
}
