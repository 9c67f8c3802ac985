import { isPM } from './dates/timeFormats';

type Amount = number | string;

const CM_PER_INCH = 2.54;
const INCHES_PER_FOOT = 12;
const POUNDS_PER_KG = 2.20462;
const KM_PER_MILE = 1.60934;

const parseAmount = (amount: Amount) => Number.parseFloat(String(amount));

/** Rounds down, because a value must not look larger than it is. */
const floorToTenths = (value: number) => String(Math.floor(value * 10) / 10);

/**
 * Converts between metric units, which the app stores, and the user's units. Most results are rounded down to one
 * decimal place.
 */
export const UnitConvertTool = {
  _onConvertCmToIn: (cm: Amount) => floorToTenths(parseAmount(cm) / CM_PER_INCH),
  _onConvertInToCm: (inches: Amount) => floorToTenths(parseAmount(inches) * CM_PER_INCH),
  _onConvertInToFt(inches: Amount): [feet: number, inches: number] {
    return [Math.floor(parseAmount(inches) / INCHES_PER_FOOT), parseAmount(inches) % INCHES_PER_FOOT];
  },
  _onConvertFtToIn: (feet: Amount) => parseAmount(feet) * INCHES_PER_FOOT,
  _onConvertKgToIb: (kg: Amount) => floorToTenths(parseAmount(kg) * POUNDS_PER_KG),
  _onConvertIbToKg: (pounds: Amount) => floorToTenths(parseAmount(pounds) / POUNDS_PER_KG),
  _onConvertKmToMi: (km: Amount) => floorToTenths(parseAmount(km) / KM_PER_MILE),
  _onConvertKmToMi2Decimal: (km: Amount) => (parseAmount(km) / KM_PER_MILE).toFixed(2),
  _onConvertMiToKm: (miles: Amount) => floorToTenths(parseAmount(miles) * KM_PER_MILE),

  /** Converts a time to 12-hour format. `unitText` is the translation key for AM or PM. */
  _onChange12HoursTimeString(time: string): { unitText: 'am' | 'pm'; resultValue: string } {
    const [hourText = '', ...otherParts] = time.split(':');
    const hour = Number.parseInt(hourText, 10);
    const keepsLeadingZero = hour > 0 && hour < 12 && otherParts.length > 0;
    const shownHour = keepsLeadingZero ? hourText : String(hour % 12 || 12);
    return { unitText: isPM(hourText) ? 'pm' : 'am', resultValue: [shownHour, ...otherParts].join(':') };
  },
};
