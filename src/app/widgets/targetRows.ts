import { LengthUnit } from '../../platform/units';

/** What a `TargetChooseDialog` offers. */
export const DataType = {
  DATA_HEIGHT: 1,
  DATA_STEP: 2,
  DATA_KCAL: 3,
  DATA_KILO: 4,
  DATA_HOUR: 5,
} as const;

export type DataType = (typeof DataType)[keyof typeof DataType];

/** The numbers from the first to the last as texts, each followed by `ending`. */
export const numberRows = (first: number, last: number, ending = ''): string[] =>
  Array.from({ length: last - first + 1 }, (_, index) => `${first + index}${ending}`);

export const centimetreRows = numberRows(50, 250);
export const feetRows = numberRows(1, 8);
export const inchRows = numberRows(0, 11);
export const kilogramRows = numberRows(20, 250);
export const poundRows = numberRows(44, 552);
export const tenthRows = numberRows(0, 9).map((tenths) => String(Number(tenths) / 10));

/** The values to choose from; heights are in centimetres here. */
export function targetRows(type: DataType, lengthUnit: LengthUnit): string[] {
  switch (type) {
    case DataType.DATA_HEIGHT:
      return centimetreRows;
    case DataType.DATA_STEP:
      return numberRows(2, 30, '000');
    case DataType.DATA_KCAL:
      return numberRows(1, 50, '00');
    case DataType.DATA_KILO:
      return numberRows(1, lengthUnit === LengthUnit.CM_KM ? 99 : 62, '.0');
    case DataType.DATA_HOUR:
      return numberRows(1, 10, '.0');
  }
}
