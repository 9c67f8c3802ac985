import { Strings } from '../i18n/lookup';
import { DataCache } from './DataCache';
import { UnitConvertTool } from './UnitConvertTool';
import { LengthUnit } from './units';

export const usesMiles = () => DataCache.getInstance().unitProps.lengthUnitType === LengthUnit.IN_MI;

/** Formats a distance in the user's unit, with two decimal places. */
export const formatDistance = (kilometres: number) =>
  usesMiles() ? UnitConvertTool._onConvertKmToMi2Decimal(kilometres) : kilometres.toFixed(2);

/** Converts km/h to the user's unit. */
export const convertSpeedToUserUnit = (kmPerHour: number | string): number | string =>
  usesMiles() ? UnitConvertTool._onConvertKmToMi2Decimal(kmPerHour) : kmPerHour;

export const getSpeedUnitLabel = () =>
  usesMiles() ? `${Strings('mi')}/${Strings('unit_hour')}` : Strings('per_km');

/** Converts seconds per kilometre to seconds per mile if the user has chosen miles. */
export const convertPaceToUserUnit = (secondsPerKm: number) =>
  usesMiles() ? Math.trunc(Number(UnitConvertTool._onConvertMiToKm(secondsPerKm))) : secondsPerKm;

export const getPaceUnitLabel = () => `${Strings('minute')}/${Strings(usesMiles() ? 'mi' : 'kilometre')}`;
