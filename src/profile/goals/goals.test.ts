/*
 * Checks how goals from the cloud are read, with the phone's goals as a fallback, and how
 * distances survive the conversion between kilometres and miles. The helper encrypts each plan
 * first, because readGoals decrypts its fields.
 */
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { LengthUnit } from '../../platform/units';
import { goalChoices } from './goalRows';
import { chosenGoal, type Goals, readGoals, shownGoal } from './goals';

const { CM_KM, IN_MI } = LengthUnit;
/**
 * Differs from the usual 5,000 steps, so the table below can tell the phone's goal from the
 * default.
 */
const kept = { ...DataCache.getInstance().dailyTargetCache, step: '7,000' };

async function read(plan: Partial<Goals> | undefined, unit: LengthUnit): Promise<Goals> {
  const values = Object.entries(plan ?? {}).map(async ([goal, value]) => [
    goal,
    value && (await Iot.appManager.aesEncrypt(value)),
  ]);
  return readGoals(plan && Object.fromEntries(await Promise.all(values)), kept, unit);
}

// In the last row, 0 steps count as not set, so the phone's 7,000 is shown. A distance of 120 km
// is capped at 99, which is about 61.5 miles and is rounded up to 62.
it.each<[Partial<Goals> | undefined, string, string, string]>([
  [undefined, '5,000', '4.0', '3.0'],
  [{ step: '12000', distance: '5' }, '12,000', '5.0', '4.0'],
  [{ step: '', distance: '120' }, '7,000', '99.0', '62.0'],
  [{ step: '0', distance: '6.4' }, '7,000', '6.4', '4.0'],
])('shows the goals %p as %s steps, %s km or %s miles', async (plan, steps, kilometres, miles) => {
  const goals = await read(plan, CM_KM);
  expect([
    shownGoal('step', goals, CM_KM),
    shownGoal('distance', goals, CM_KM),
    shownGoal('distance', goals, IN_MI),
  ]).toEqual([steps, kilometres, miles]);
});

it('keeps the goal of the phone, in its own unit, where the cloud has none', async () => {
  // If the phone's distance were taken for kilometres, 4 would show as 3.0 miles.
  const goals = await read({ step: '6000' }, IN_MI);
  expect(shownGoal('distance', goals, IN_MI)).toBe('4.0');
});

it.each([CM_KM, IN_MI])(
  'shows every distance that can be chosen as it was chosen (unit %i)',
  async (unit) => {
    const goals = await read(undefined, unit);
    for (const shown of goalChoices('distance', unit)) {
      // Miles are rounded up for display, so a conversion that came back slightly above 5 would
      // show 6.0.
      const distance = chosenGoal('distance', shown, unit);
      expect(shownGoal('distance', { ...goals, distance }, unit)).toBe(shown);
    }
  },
);
