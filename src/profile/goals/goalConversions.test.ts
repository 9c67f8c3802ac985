/*
 * Checks the conversion between the encrypted goals of the cloud, in kilometres, and the texts
 * that the user sees.
 */
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { LengthUnit } from '../../platform/units';
import { decryptGoals, formatGoal, type Goals, parseGoal } from './goalConversions';
import { getGoalOptions } from './goalRows';

const { CM_KM, IN_MI } = LengthUnit;
/**
 * Differs from the default of 5,000 steps, so a result shows which fallback was used.
 */
const savedTarget = { ...DataCache.getInstance().dailyTargetCache, step: '7,000' };

/**
 * Leaves an empty value unencrypted, as a goal that isn't set, and passes on a missing plan as
 * undefined.
 */
async function decryptPlan(plainGoals: Partial<Goals> | undefined, unit: LengthUnit): Promise<Goals> {
  const values = Object.entries(plainGoals ?? {}).map(async ([goal, value]) => [
    goal,
    value && (await Iot.appManager.aesEncrypt(value)),
  ]);
  return decryptGoals(plainGoals && Object.fromEntries(await Promise.all(values)), savedTarget, unit);
}

// 120 km are limited to 99, which are about 61.5 miles and rounded up to 62.0. Steps that are
// empty or 0 count as not set.
it.each<[Partial<Goals> | undefined, string, string, string]>([
  [undefined, '5,000', '4.0', '3.0'],
  [{ step: '12000', distance: '5' }, '12,000', '5.0', '4.0'],
  [{ step: '', distance: '120' }, '7,000', '99.0', '62.0'],
  [{ step: '0', distance: '6.4' }, '7,000', '6.4', '4.0'],
])(
  'formats the goals %p as %s steps, %s km and %s miles',
  async (plainGoals, expectedSteps, expectedKilometres, expectedMiles) => {
    const goals = await decryptPlan(plainGoals, CM_KM);
    expect([
      formatGoal('step', goals, CM_KM),
      formatGoal('distance', goals, CM_KM),
      formatGoal('distance', goals, IN_MI),
    ]).toEqual([expectedSteps, expectedKilometres, expectedMiles]);
  },
);

// The phone's '4.0' means miles here. Taken as kilometres, it would appear as 3.0.
it('uses the distance from the phone, in the unit of the user, if the cloud has none', async () => {
  const goals = await decryptPlan({ step: '6000' }, IN_MI);
  expect(formatGoal('distance', goals, IN_MI)).toBe('4.0');
});

// Miles are rounded up for display, so a stored distance even slightly too long would show the
// next option.
it.each([CM_KM, IN_MI])('shows each distance goal exactly as it was selected (unit %i)', async (unit) => {
  const goals = await decryptPlan(undefined, unit);
  for (const option of getGoalOptions('distance', unit)) {
    const distance = parseGoal('distance', option, unit);
    expect(formatGoal('distance', { ...goals, distance }, unit)).toBe(option);
  }
});
