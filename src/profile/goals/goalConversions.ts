import { encryptFields } from '../../cloud/access/requestHelpers';
import type { ProfileParams } from '../../cloud/access/VmUserInfoAccess';
import type { ExercisePlan, UserProfile } from '../../cloud/userProfile';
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
 * Decrypts the goals from the cloud. A goal that isn't set there is taken from `previousGoals`, which are the last known
 * goals. If it's missing there, too, it's taken from `savedTarget`, or from the default goals if the cloud has no goals
 * at all.
 */
export async function decryptGoals(
  plan: Partial<ExercisePlan> | undefined,
  savedTarget: DailyTarget,
  lengthUnit: LengthUnit,
  previousGoals: Goals = {},
): Promise<Goals> {
  if (!plan) return { ...defaultGoals, ...previousGoals };
  const goalEntryPromises = goalKeys.map(async (goalKey) => {
    const value = await decryptValue(plan[goalKey]);
    if (plan[goalKey] && value === undefined) return [goalKey, undefined];
    const isGoalSet = Number.parseFloat(value ?? '') > 0;
    if (isGoalSet) return [goalKey, value];
    const savedGoal = parseGoal(goalKey, savedTarget[dailyTargetKeys[goalKey]], lengthUnit);
    return [goalKey, previousGoals[goalKey] ?? savedGoal];
  });
  return omitUndefined(Object.fromEntries(await Promise.all(goalEntryPromises)));
}

/**
 * Returns the change to upload for new goals. It always includes the unedited goals, because the cloud stores all goals
 * in one field. It also includes the body values and units. All of these are sent back as the cloud has returned them.
 */
export async function createGoalsUpdate(
  profile: Partial<UserProfile>,
  goals: Goals,
  changedGoals: Goals,
): Promise<ProfileParams> {
  const { gender, height, weight, weightLb, unitLength, unitWeight, unitTemp, unitTime } = profile;
  const { exercisePlan: plan = {} } = profile;
  const missingGoals = Object.fromEntries(
    goalKeys.filter((goalKey) => !plan[goalKey]).map((goalKey) => [goalKey, goals[goalKey]]),
  );
  const exercisePlan = { ...plan, ...(await encryptFields({ ...missingGoals, ...changedGoals })) };
  return {
    gender,
    height,
    weight,
    weightLb,
    unitLength,
    unitWeight,
    unitTemp,
    unitTime,
    exercisePlan,
  };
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
