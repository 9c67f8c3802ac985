import { DataCache } from './DataCache';
import { UnitConvertTool } from './UnitConvertTool';
import { LengthUnit } from './units';

export const isInMiles = () => DataCache.getInstance().unitProps.lengthUnitType === LengthUnit.IN_MI;

/** Kilometres in the user's unit, with two decimals. */
export const twoDecimals = (kilometres: number) =>
  isInMiles() ? UnitConvertTool._onConvertKmToMi2Decimal(kilometres) : kilometres.toFixed(2);
