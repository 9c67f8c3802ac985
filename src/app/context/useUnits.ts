import { useSyncExternalStore } from 'react';
import { DataCache, type UnitProps } from '../../platform/DataCache';

const listen = (onChange: () => void) => DataCache.getInstance().onUnits(onChange);
const units = () => DataCache.getInstance().unitProps;

/** In which units the user reads values. Whoever calls it is drawn anew in others. */
export function useUnits(): UnitProps {
  return useSyncExternalStore(listen, units);
}
