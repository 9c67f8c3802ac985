/*
 * Checks the conversions between stored profile fields, the numbers that pickers use and the texts
 * on the screen. The first test sends selected values to the cloud format and back. The tables
 * then read stored fields in both unit systems, and the last test pins the converted fields
 * themselves.
 */
import { createNumberRows, tenthRows } from '../../app/widgets/targetRows';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { LengthUnit, WeightUnit } from '../../platform/units';
import {
  formatHeight,
  formatWeight,
  getHeight,
  getWeight,
  toCloudHeight,
  toCloudWeight,
} from './bodyMeasurements';

it('shows each height and weight exactly as it was selected', () => {
  // Reading rounds inches up, so a stored centimetre value even slightly too large could turn 67
  // inches into 68. Hence every whole inch is tried.
  for (const inches of createNumberRows(17, 100).map(Number))
    expect(getHeight(LengthUnit.IN_MI, toCloudHeight(LengthUnit.IN_MI, inches))).toBe(inches);
  for (const [unit, first, last] of [
    [WeightUnit.Kg, 20, 250],
    [WeightUnit.Ib, 44, 552],
  ] as const) {
    // The sums are compared exactly. A sum such as 70 + 0.1 survives because String() writes
    // enough digits to parse back to the same number.
    const weights = createNumberRows(first, last).flatMap((wholeNumber) =>
      tenthRows.map((tenth) => Number(wholeNumber) + Number(tenth)),
    );
    for (const weight of weights) expect(getWeight(unit, toCloudWeight(unit, weight))).toBe(weight);
  }
});

it.each([
  [{ height: '170' }, '170cm', '5ft 7in'],
  [{ height: '170.5' }, '170.5cm', '5ft 8in'],
  [{ height: '' }, 'Not set', 'Not set'],
  [{}, 'Not set', 'Not set'],
])('formats the height %p as %s and %s', (measurements, metric, imperial) => {
  expect([
    formatHeight(LengthUnit.CM_KM, measurements),
    formatHeight(LengthUnit.IN_MI, measurements),
  ]).toEqual([metric, imperial]);
});

// A stored "0" counts as missing, so 70 kg is converted to 154.3 lb. A real pound value wins over
// the conversion: 154.9 stays 154.9.
it.each([
  [{ weight: '70', weightLb: '0' }, '70kg', '154.3lb'],
  [{ weight: '70', weightLb: '154.9' }, '70kg', '154.9lb'],
  [{}, 'Not set', 'Not set'],
])('formats the weight %p as %s and %s', (measurements, metric, imperial) => {
  expect([formatWeight(WeightUnit.Kg, measurements), formatWeight(WeightUnit.Ib, measurements)]).toEqual([
    metric,
    imperial,
  ]);
});

it('converts a weight to both units, and a height to centimetres', () => {
  expect(toCloudWeight(WeightUnit.Kg, 65.5)).toEqual({ weight: '65.5', weightLb: '144.4' });
  expect(toCloudWeight(WeightUnit.Ib, 144.4)).toEqual({ weight: '65.4', weightLb: '144.4' });
  expect(toCloudHeight(LengthUnit.IN_MI, 67)).toEqual({ height: UnitConvertTool._onConvertInToCm(67) });
});
