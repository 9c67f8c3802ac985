import { DataCache, type UnitProps } from '../../platform/DataCache';
import { useExternalValue } from './useStore';

const subscribeToUnits = (onChange: () => void) => DataCache.getInstance().onUnitsChange(onChange);
const getUnits = () => DataCache.getInstance().unitProps;

/** Returns the units that the user has selected. Components that use it render again when the units change. */
export function useUnits(): UnitProps {
  return useExternalValue(subscribeToUnits, getUnits);
}
