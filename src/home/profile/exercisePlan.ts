import type { UserProfile } from '../../cloud/userProfile';
import { decryptValue } from '../../platform/fieldCipher';
import type { TodayTargetData } from '../../stats/goals/goals';

type ExercisePlan = NonNullable<UserProfile['exercisePlan']>;

/** Where each goal stands in the plan, what holds without it, and whether a goal of 0 means none. */
const goalFields: readonly [
  keyof TodayTargetData,
  keyof ExercisePlan,
  fallback: number,
  zeroIsNone?: true,
][] = [
  ['stepValue', 'step', 5000],
  ['distanceValue', 'distance', 5, true],
  ['kcalValue', 'heat', 400, true],
  ['exerDuration', 'trainingTime', 30],
  ['standTime', 'standCount', 12],
];

/** The goals of a plan whose values are cipher texts. */
export async function decryptDailyGoals(plan: Partial<ExercisePlan> = {}): Promise<TodayTargetData> {
  const goalEntries = goalFields.map(async ([goal, field, defaultValue, isZeroUnset]) => {
    const value = Number.parseFloat((await decryptValue(plan[field])) ?? '');
    return [goal, Number.isNaN(value) || (isZeroUnset && value === 0) ? defaultValue : value];
  });
  return Object.fromEntries(await Promise.all(goalEntries));
}

/** The goals in the form of a plan, as the screens that get the profile read them. */
export function goalsToPlan(goals: TodayTargetData): Partial<ExercisePlan> {
  return Object.fromEntries(goalFields.map(([goal, field]) => [field, String(goals[goal])]));
}
