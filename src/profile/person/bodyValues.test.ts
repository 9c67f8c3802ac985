/*
 * Checks that body values survive the way from a picker to the cloud fields and back, and that
 * they are worded correctly in both unit systems. The tests call plain functions with small
 * literal objects, so nothing is rendered.
 */
import { numberRows, tenthRows } from '../../app/widgets/targetRows';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { LengthUnit, WeightUnit } from '../../platform/units';
import { chosenHeight, chosenWeight, heightIn, heightText, weightIn, weightText } from './bodyValues';

it('shows every height and weight that can be chosen as it was chosen', () => {
  for (const inches of numberRows(17, 100).map(Number))
    expect(heightIn(LengthUnit.IN_MI, chosenHeight(LengthUnit.IN_MI, inches))).toBe(inches);
  // Both units need the round trip, because each has its own field and is read back from that one.
  for (const [unit, first, last] of [
    [WeightUnit.Kg, 20, 250],
    [WeightUnit.Ib, 44, 552],
  ] as const) {
    const weights = numberRows(first, last).flatMap((whole) =>
      tenthRows.map((tenth) => Number(whole) + Number(tenth)),
    );
    for (const weight of weights) expect(weightIn(unit, chosenWeight(unit, weight))).toBe(weight);
  }
});

// 170 cm is 66.9 inches and 170.5 cm is 67.1. Rounding up gives 67 and 68, so the second row would
// fail with rounding to the nearest inch.
it.each([
  [{ height: '170' }, '170cm', '5ft 7in'],
  [{ height: '170.5' }, '170.5cm', '5ft 8in'],
  [{ height: '' }, 'Not set', 'Not set'],
  [{}, 'Not set', 'Not set'],
])('reads the height %p as %s and %s', (body, metric, imperial) => {
  expect([heightText(LengthUnit.CM_KM, body), heightText(LengthUnit.IN_MI, body)]).toEqual([
    metric,
    imperial,
  ]);
});

it.each([
  [{ weight: '70', weightLb: '0' }, '70kg', '154.3lb'],
  [{ weight: '70', weightLb: '154.9' }, '70kg', '154.9lb'],
  [{}, 'Not set', 'Not set'],
])('reads the weight %p as %s and %s', (body, metric, imperial) => {
  expect([weightText(WeightUnit.Kg, body), weightText(WeightUnit.Ib, body)]).toEqual([metric, imperial]);
});

it('keeps a weight in both units', () => {
  expect(chosenWeight(WeightUnit.Kg, 65.5)).toEqual({ weight: '65.5', weightLb: '144.4' });
  // 144.4 lb is about 65.498 kg, yet 65.4 is expected: the converter cuts off further decimals.
  // Going from 65.5 kg to pounds and back would thus lose 0.1 kg, which is why both fields are
  // kept.
  expect(chosenWeight(WeightUnit.Ib, 144.4)).toEqual({ weight: '65.4', weightLb: '144.4' });
  expect(chosenHeight(LengthUnit.IN_MI, 67)).toEqual({ height: UnitConvertTool._onConvertInToCm(67) });
});
