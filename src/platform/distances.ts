import { Strings } from '../i18n/lookup';
import { DataCache } from './DataCache';
import { UnitConvertTool } from './UnitConvertTool';
import { LengthUnit } from './units';

export const usesMiles = () => DataCache.getInstance().unitProps.lengthUnitType === LengthUnit.IN_MI;

/** Kilometres in the user's unit, with two decimals. */
export const formatDistance = (kilometres: number) =>
  usesMiles() ? UnitConvertTool._onConvertKmToMi2Decimal(kilometres) : kilometres.toFixed(2);

/** Of a speed in kilometres an hour. */
export const convertSpeed = (speed: number | string): number | string =>
  usesMiles() ? UnitConvertTool._onConvertKmToMi2Decimal(speed) : speed;

export const getSpeedUnitLabel = () =>
  usesMiles() ? `${Strings('mi')}/${Strings('unit_hour')}` : Strings('per_km');

/** Whole seconds for a mile, where the user reads miles, of the seconds for a kilometre. */
export const convertPace = (seconds: number) =>
  usesMiles() ? Math.trunc(Number(UnitConvertTool._onConvertMiToKm(seconds))) : seconds;

export const getPaceUnitLabel = () => `${Strings('minute')}/${Strings(usesMiles() ? 'mi' : 'kilometre')}`;
