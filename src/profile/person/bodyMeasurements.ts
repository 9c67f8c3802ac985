import { Strings } from '../../i18n/lookup';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { LengthUnit, WeightUnit } from '../../platform/units';
import type { PersonalProfile } from './personalProfile';

type BodyMeasurements = Pick<PersonalProfile, 'height' | 'weight' | 'weightLb'>;

const parseNumber = (text: string | undefined) => Number.parseFloat(text ?? '') || 0;

/** Returns the height in centimetres or whole inches, or 0 if it isn't set. */
export function getHeight(unit: LengthUnit, { height }: BodyMeasurements): number {
  const centimetres = parseNumber(height);
  return unit === LengthUnit.CM_KM
    ? centimetres
    : Math.ceil(Number(UnitConvertTool._onConvertCmToIn(centimetres)));
}

/** Returns the weight in kilograms or pounds, or 0 if it isn't set. */
export function getWeight(unit: WeightUnit, { weight, weightLb }: BodyMeasurements): number {
  if (unit === WeightUnit.Kg) return parseNumber(weight);
  return parseNumber(weightLb) || Number(UnitConvertTool._onConvertKgToIb(parseNumber(weight)));
}

export function formatHeight(unit: LengthUnit, measurements: BodyMeasurements): string {
  const height = getHeight(unit, measurements);
  if (!height) return Strings('not_set');
  if (unit === LengthUnit.CM_KM) return `${height}${Strings('firstTime_page_cm')}`;
  const [feet, inches] = UnitConvertTool._onConvertInToFt(height);
  return `${feet}${Strings('ft')} ${inches}${Strings('in')}`;
}

export function formatWeight(unit: WeightUnit, measurements: BodyMeasurements): string {
  const weight = getWeight(unit, measurements);
  if (!weight) return Strings('not_set');
  return `${weight}${Strings(unit === WeightUnit.Kg ? 'firstTime_page_kg' : 'unitLb')}`;
}

/** Converts a height that the user selected to the field that the cloud stores. */
export function toCloudHeight(unit: LengthUnit, height: number): BodyMeasurements {
  return { height: unit === LengthUnit.CM_KM ? String(height) : UnitConvertTool._onConvertInToCm(height) };
}

/** Converts a weight that the user selected to the fields that the cloud stores, one for each unit. */
export function toCloudWeight(unit: WeightUnit, weight: number): BodyMeasurements {
  return unit === WeightUnit.Kg
    ? { weight: String(weight), weightLb: UnitConvertTool._onConvertKgToIb(weight) }
    : { weight: UnitConvertTool._onConvertIbToKg(weight), weightLb: String(weight) };
}
