import { isPM } from './dates/timeFormats';

type Amount = number | string;

const CM_PER_INCH = 2.54;
const INCHES_PER_FOOT = 12;
const POUNDS_PER_KG = 2.20462;
const KM_PER_MILE = 1.60934;

const read = (amount: Amount) => Number.parseFloat(String(amount));

/** Rounds down, so that a value never looks larger than it is. */
const tenths = (value: number) => String(Math.floor(value * 10) / 10);

/** Between the metric values that the app keeps and what the user wants to read. */
export const UnitConvertTool = {
  _onConvertCmToIn: (cm: Amount) => tenths(read(cm) / CM_PER_INCH),
  _onConvertInToCm: (inches: Amount) => tenths(read(inches) * CM_PER_INCH),
  _onConvertInToFt(inches: Amount): [feet: number, inches: number] {
    return [Math.floor(read(inches) / INCHES_PER_FOOT), read(inches) % INCHES_PER_FOOT];
  },
  _onConvertFtToIn: (feet: Amount) => read(feet) * INCHES_PER_FOOT,
  _onConvertKgToIb: (kg: Amount) => tenths(read(kg) * POUNDS_PER_KG),
  _onConvertIbToKg: (pounds: Amount) => tenths(read(pounds) / POUNDS_PER_KG),
  _onConvertKmToMi: (km: Amount) => tenths(read(km) / KM_PER_MILE),
  _onConvertKmToMi2Decimal: (km: Amount) => (read(km) / KM_PER_MILE).toFixed(2),
  _onConvertMiToKm: (miles: Amount) => tenths(read(miles) * KM_PER_MILE),

  /** A time on the clock of twelve hours, and the key of the text that names its half of the day. */
  _onChange12HoursTimeString(time: string): { unitText: 'am' | 'pm'; resultValue: string } {
    const [first = '', ...rest] = time.split(':');
    const hour = Number.parseInt(first, 10);
    const keepsZero = hour > 0 && hour < 12 && rest.length > 0;
    const shownHour = keepsZero ? first : String(hour % 12 || 12);
    return { unitText: isPM(first) ? 'pm' : 'am', resultValue: [shownHour, ...rest].join(':') };
  },
};
