import type { UserProfile } from '../../cloud/userProfile';
import { decryptValue } from '../../platform/fieldCipher';
import type { TodayTargetData } from '../../stats/goals/goals';

type Plan = NonNullable<UserProfile['exercisePlan']>;

/** Where each goal stands in the plan, what holds without it, and whether a goal of 0 means none. */
const goals: readonly [keyof TodayTargetData, keyof Plan, fallback: number, zeroIsNone?: true][] = [
  ['stepValue', 'step', 5000],
  ['distanceValue', 'distance', 5, true],
  ['kcalValue', 'heat', 400, true],
  ['exerDuration', 'trainingTime', 30],
  ['standTime', 'standCount', 12],
];

/** The goals of a plan whose values are cipher texts. */
export async function todayTargets(plan: Partial<Plan> = {}): Promise<TodayTargetData> {
  const values = goals.map(async ([goal, field, fallback, zeroIsNone]) => {
    const value = Number.parseFloat((await decryptValue(plan[field])) ?? '');
    return [goal, Number.isNaN(value) || (zeroIsNone && value === 0) ? fallback : value];
  });
  return Object.fromEntries(await Promise.all(values));
}

/** The goals in the form of a plan, as the screens that get the profile read them. */
export function planOf(targets: TodayTargetData): Partial<Plan> {
  return Object.fromEntries(goals.map(([goal, field]) => [field, String(targets[goal])]));
}
