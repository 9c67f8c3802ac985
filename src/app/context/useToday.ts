import { appEvents } from '../../platform/events';
import { getStartOfToday } from '../../platform/today';
import { useExternalValue } from './useStore';

function subscribeToNewDay(handler: () => void): () => void {
  const subscription = appEvents.addListener('NewDay', handler);
  return () => subscription.remove();
}

/** Returns the timestamp of the start of today. Components that use it render again when a new day starts. */
export const useToday = (): number => useExternalValue(subscribeToNewDay, getStartOfToday);
