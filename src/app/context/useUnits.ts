import { useSyncExternalStore } from 'react';
import { DataCache, type UnitProps } from '../../platform/DataCache';

const subscribeToUnits = (onChange: () => void) => DataCache.getInstance().onUnitsChange(onChange);
const getUnits = () => DataCache.getInstance().unitProps;

/** In which units the user reads values. Whoever calls it is drawn anew in others. */
export function useUnits(): UnitProps {
  return useSyncExternalStore(subscribeToUnits, getUnits);
}
