/*
 * Checks the unit conversions and the 12-hour format against fixed results, including numbers
 * passed as text.
 */
import { UnitConvertTool as Tool } from './UnitConvertTool';

// Shows the rounding down: 180 / 2.54 is 70.87 and gives 70.8, while -0.39 gives -0.4. The
// two-decimal conversion rounds to the nearest instead.
test.each([
  ['_onConvertCmToIn', 170, '66.9'],
  ['_onConvertCmToIn', '180', '70.8'],
  ['_onConvertCmToIn', 2.54, '1'],
  ['_onConvertCmToIn', -1, '-0.4'],
  ['_onConvertInToCm', 67, '170.1'],
  ['_onConvertKgToIb', 70, '154.3'],
  ['_onConvertIbToKg', 154.3, '69.9'],
  ['_onConvertKmToMi', 10, '6.2'],
  ['_onConvertKmToMi2Decimal', 0, '0.00'],
  ['_onConvertKmToMi2Decimal', 5, '3.11'],
  ['_onConvertMiToKm', 6.2, '9.9'],
] as const)('%s of %p is %p', (convert, amount, text) => {
  expect(Tool[convert](amount)).toBe(text);
});

test('splits inches into feet and remaining inches', () => {
  expect(Tool._onConvertInToFt(67)).toEqual([5, 7]);
});

// Only hours from 1 to 11 that are followed by minutes keep their leading zero.
test.each([
  ['09:05', 'am', '09:05'],
  ['13:05:30', 'pm', '1:05:30'],
  ['12', 'pm', '12'],
  ['00', 'am', '12'],
  ['00:30', 'am', '12:30'],
  ['09', 'am', '9'],
])('converts %s to 12-hour format: %s, %s', (time, unitText, resultValue) => {
  expect(Tool._onChange12HoursTimeString(time)).toEqual({ unitText, resultValue });
});
