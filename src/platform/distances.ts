import { Strings } from '../i18n/lookup';
import { DataCache } from './DataCache';
import { UnitConvertTool } from './UnitConvertTool';
import { LengthUnit } from './units';

export const isInMiles = () => DataCache.getInstance().unitProps.lengthUnitType === LengthUnit.IN_MI;

/** Kilometres in the user's unit, with two decimals. */
export const twoDecimals = (kilometres: number) =>
  isInMiles() ? UnitConvertTool._onConvertKmToMi2Decimal(kilometres) : kilometres.toFixed(2);

/** Of a speed in kilometres an hour. */
export const speedInUnit = (speed: number | string): number | string =>
  isInMiles() ? UnitConvertTool._onConvertKmToMi2Decimal(speed) : speed;

export const speedUnit = () => (isInMiles() ? `${Strings('mi')}/${Strings('unit_hour')}` : Strings('per_km'));

/** Whole seconds for a mile, where the user reads miles, of the seconds for a kilometre. */
export const paceInUnit = (seconds: number) =>
  isInMiles() ? Math.trunc(Number(UnitConvertTool._onConvertMiToKm(seconds))) : seconds;

export const paceUnit = () => `${Strings('minute')}/${Strings(isInMiles() ? 'mi' : 'kilometre')}`;
