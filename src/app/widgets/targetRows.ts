import { LengthUnit } from '../../platform/units';

/** Types of values that a `TargetChooseDialog` offers: height, steps, calories, distance and duration. */
export const DataType = {
  DATA_HEIGHT: 1,
  DATA_STEP: 2,
  DATA_KCAL: 3,
  DATA_KILO: 4,
  DATA_HOUR: 5,
} as const;

export type DataType = (typeof DataType)[keyof typeof DataType];

/** Returns the numbers of a range as strings, each with the suffix. */
export const createNumberRows = (first: number, last: number, suffix = ''): string[] =>
  Array.from({ length: last - first + 1 }, (_, index) => `${first + index}${suffix}`);

export const centimetreRows = createNumberRows(50, 250);
export const feetRows = createNumberRows(1, 8);
export const inchRows = createNumberRows(0, 11);
export const kilogramRows = createNumberRows(20, 250);
export const poundRows = createNumberRows(44, 552);
export const tenthRows = createNumberRows(0, 9).map((tenths) => String(Number(tenths) / 10));

/** Returns the values to select from. Heights are in centimetres here. */
export function getTargetRows(type: DataType, lengthUnit: LengthUnit): string[] {
  switch (type) {
    case DataType.DATA_HEIGHT:
      return centimetreRows;
    case DataType.DATA_STEP:
      return createNumberRows(2, 30, '000');
    case DataType.DATA_KCAL:
      return createNumberRows(1, 50, '00');
    case DataType.DATA_KILO:
      return createNumberRows(1, lengthUnit === LengthUnit.CM_KM ? 99 : 62, '.0');
    case DataType.DATA_HOUR:
      return createNumberRows(1, 10, '.0');
  }
}
