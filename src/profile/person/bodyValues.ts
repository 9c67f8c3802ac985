/*
 * Translates between the profile's text fields and the numbers and labels that the user sees.
 * Stored text is parsed into a number in the requested unit, and the label functions build on that
 * number, so both treat missing values alike. In the other direction, a chosen number becomes the
 * fields to store.
 */
import { Strings } from '../../i18n/lookup';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { LengthUnit, WeightUnit } from '../../platform/units';
import type { PersonalProfile } from './personalProfile';

type Body = Pick<PersonalProfile, 'height' | 'weight' | 'weightLb'>;

/**
 * Missing, empty or non-numeric text gives NaN, which becomes 0, the mark for "not set".
 */
const read = (text: string | undefined) => Number.parseFloat(text ?? '') || 0;

/** Centimetres, or whole inches; 0 when not set. */
export function heightIn(unit: LengthUnit, { height }: Body): number {
  const centimetres = read(height);
  // Inches are rounded up to undo the decimals lost in centimetres: 170 cm is 66.9 inches and
  // reads as 67.
  return unit === LengthUnit.CM_KM
    ? centimetres
    : Math.ceil(Number(UnitConvertTool._onConvertCmToIn(centimetres)));
}

/** Kilograms or pounds; 0 when not set. */
export function weightIn(unit: WeightUnit, { weight, weightLb }: Body): number {
  if (unit === WeightUnit.Kg) return read(weight);
  // The stored pounds come first, because converting kilograms may differ from what was chosen. A
  // missing or "0" value falls through to the conversion, and 0 kg still ends as "not set".
  return read(weightLb) || Number(UnitConvertTool._onConvertKgToIb(read(weight)));
}

export function heightText(unit: LengthUnit, body: Body): string {
  const height = heightIn(unit, body);
  if (!height) return Strings('not_set');
  if (unit === LengthUnit.CM_KM) return `${height}${Strings('firstTime_page_cm')}`;
  const [feet, inches] = UnitConvertTool._onConvertInToFt(height);
  return `${feet}${Strings('ft')} ${inches}${Strings('in')}`;
}

export function weightText(unit: WeightUnit, body: Body): string {
  const weight = weightIn(unit, body);
  if (!weight) return Strings('not_set');
  return `${weight}${Strings(unit === WeightUnit.Kg ? 'firstTime_page_kg' : 'unitLb')}`;
}

/** What the user has chosen, as the cloud keeps it. */
export function chosenHeight(unit: LengthUnit, height: number): Body {
  return { height: unit === LengthUnit.CM_KM ? String(height) : UnitConvertTool._onConvertInToCm(height) };
}

/**
 * Fills both weight fields: the chosen unit keeps the exact number, the other gets the converted
 * one.
 */
export function chosenWeight(unit: WeightUnit, weight: number): Body {
  return unit === WeightUnit.Kg
    ? { weight: String(weight), weightLb: UnitConvertTool._onConvertKgToIb(weight) }
    : { weight: UnitConvertTool._onConvertIbToKg(weight), weightLb: String(weight) };
}
