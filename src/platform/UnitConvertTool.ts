import { isPM } from './dates/timeFormats';

type NumericValue = number | string;

const CM_PER_INCH = 2.54;
const INCHES_PER_FOOT = 12;
const POUNDS_PER_KG = 2.20462;
const KM_PER_MILE = 1.60934;

const toNumber = (amount: NumericValue) => Number.parseFloat(String(amount));

/** Rounds down, because a value must not look larger than it is. */
const floorToTenths = (value: number) => String(Math.floor(value * 10) / 10);

/**
 * Converts between metric units, which the app stores, and the user's units. Most results are rounded down to one
 * decimal place.
 */
export const UnitConvertTool = {
  _onConvertCmToIn: (cm: NumericValue) => floorToTenths(toNumber(cm) / CM_PER_INCH),
  _onConvertInToCm: (inches: NumericValue) => floorToTenths(toNumber(inches) * CM_PER_INCH),
  _onConvertInToFt(inches: NumericValue): [feet: number, inches: number] {
    return [Math.floor(toNumber(inches) / INCHES_PER_FOOT), toNumber(inches) % INCHES_PER_FOOT];
  },
  _onConvertFtToIn: (feet: NumericValue) => toNumber(feet) * INCHES_PER_FOOT,
  _onConvertKgToIb: (kg: NumericValue) => floorToTenths(toNumber(kg) * POUNDS_PER_KG),
  _onConvertIbToKg: (pounds: NumericValue) => floorToTenths(toNumber(pounds) / POUNDS_PER_KG),
  _onConvertKmToMi: (km: NumericValue) => floorToTenths(toNumber(km) / KM_PER_MILE),
  _onConvertKmToMi2Decimal: (km: NumericValue) => (toNumber(km) / KM_PER_MILE).toFixed(2),
  _onConvertMiToKm: (miles: NumericValue) => floorToTenths(toNumber(miles) * KM_PER_MILE),

  /** Converts a time to 12-hour format. `unitText` is the translation key for AM or PM. */
  _onChange12HoursTimeString(time: string): { unitText: 'am' | 'pm'; resultValue: string } {
    const [hourText = '', ...otherParts] = time.split(':');
    const hour = Number.parseInt(hourText, 10);
    const keepsLeadingZero = hour > 0 && hour < 12 && otherParts.length > 0;
    const shownHour = keepsLeadingZero ? hourText : String(hour % 12 || 12);
    return { unitText: isPM(hourText) ? 'pm' : 'am', resultValue: [shownHour, ...otherParts].join(':') };
  },
};
