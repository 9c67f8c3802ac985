import type { UserProfile } from '../../cloud/userProfile';
import { decryptValue } from '../../platform/fieldCipher';
import type { TodayTargetData } from '../../stats/goals/goals';

type ExercisePlan = NonNullable<UserProfile['exercisePlan']>;

/** The field of each goal in the exercise plan, its default, and whether a goal of 0 is replaced by the default. */
const goalFields: readonly [
  keyof TodayTargetData,
  keyof ExercisePlan,
  defaultValue: number,
  isZeroReplaced?: true,
][] = [
  ['stepValue', 'step', 5000],
  ['distanceValue', 'distance', 5, true],
  ['kcalValue', 'heat', 400, true],
  ['exerDuration', 'trainingTime', 30],
  ['standTime', 'standCount', 12],
];

/** Decrypts the goals of an exercise plan. */
export async function decryptDailyGoals(plan: Partial<ExercisePlan> = {}): Promise<TodayTargetData> {
  const goalEntryPromises = goalFields.map(async ([goalKey, planKey, defaultValue, isZeroReplaced]) => {
    const value = Number.parseFloat((await decryptValue(plan[planKey])) ?? '');
    return [goalKey, Number.isNaN(value) || (isZeroReplaced && value === 0) ? defaultValue : value];
  });
  return Object.fromEntries(await Promise.all(goalEntryPromises));
}

/** Converts goals to an exercise plan, as other screens expect them in the profile. */
export function goalsToExercisePlan(goals: TodayTargetData): Partial<ExercisePlan> {
  return Object.fromEntries(goalFields.map(([goalKey, planKey]) => [planKey, String(goals[goalKey])]));
}
