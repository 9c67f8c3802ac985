import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { addDays } from '../../platform/dates/calendar';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { HourTimeUnit, LengthUnit, TempUnit, WeightUnit } from '../../platform/units';

/** The values that the user enters in the profile guide. */
export interface SelectInfoData {
  lengthUnit: LengthUnit;
  weightUnit: WeightUnit;
  tempUnit: TempUnit;
  unitTime: HourTimeUnit;
  /** Height in centimetres or inches, depending on `lengthUnit`. */
  heightData: number;
  /** 0 means male, 1 means female. */
  genderData: 0 | 1;
  birthDateData: Date;
  /** Whole part of the weight in the selected unit. `weightLowData` has the tenths. */
  weightHighData: number;
  weightLowData: number;
}

const DEFAULT_HEIGHT_CM = 170;
const DEFAULT_WEIGHT_KG = 70;

export const createDefaultGuideValues = (): SelectInfoData => ({
  lengthUnit: LengthUnit.CM_KM,
  weightUnit: WeightUnit.Kg,
  tempUnit: TempUnit.Celsius,
  unitTime: HourTimeUnit.HourTime24,
  heightData: DEFAULT_HEIGHT_CM,
  genderData: 0,
  birthDateData: addDays(Date.now(), -1),
  weightHighData: DEFAULT_WEIGHT_KG,
  weightLowData: 0,
});

/**
 * Returns the changes for a new unit. Inches are calculated from the current height, but a change to centimetres resets
 * it to the default.
 */
export function changeLengthUnit(values: SelectInfoData, lengthUnit: LengthUnit): Partial<SelectInfoData> {
  if (lengthUnit === LengthUnit.CM_KM) return { lengthUnit, heightData: DEFAULT_HEIGHT_CM };
  if (values.lengthUnit === lengthUnit) return {};
  return { lengthUnit, heightData: Math.floor(Number(UnitConvertTool._onConvertCmToIn(values.heightData))) };
}

/**
 * Returns the changes for a new unit. Pounds are calculated from the current weight, but a change to kilograms resets
 * it to the default.
 */
export function changeWeightUnit(values: SelectInfoData, weightUnit: WeightUnit): Partial<SelectInfoData> {
  if (weightUnit === WeightUnit.Kg) return { weightUnit, weightHighData: DEFAULT_WEIGHT_KG };
  if (values.weightUnit === weightUnit) return {};
  return {
    weightUnit,
    weightHighData: Math.floor(Number(UnitConvertTool._onConvertKgToIb(values.weightHighData))),
  };
}

export function isHeightPlausible({ lengthUnit, heightData }: SelectInfoData): boolean {
  return lengthUnit === LengthUnit.CM_KM || (heightData >= 17 && heightData <= 100);
}

/** Returns the personal values as the profile stores them: the height in centimetres, the weight in both units. */
export function getPersonalValues(values: SelectInfoData) {
  const { lengthUnit, heightData, weightUnit } = values;
  const weight = values.weightHighData + values.weightLowData;
  const isMetric = weightUnit === WeightUnit.Kg;
  return {
    birth: DateTimeChangeTool.instance._onTransformStringFromDate(values.birthDateData),
    height:
      lengthUnit === LengthUnit.CM_KM ? String(heightData) : UnitConvertTool._onConvertInToCm(heightData),
    weight: isMetric ? String(weight) : UnitConvertTool._onConvertIbToKg(weight),
    weightLb: isMetric ? UnitConvertTool._onConvertKgToIb(weight) : String(weight),
  };
}
