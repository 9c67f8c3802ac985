import { appEvents } from '../../platform/events';
import { getStartOfToday, getToday } from '../../platform/today';
import { useExternalValue } from './useStore';

function subscribeToNewDay(handler: () => void): () => void {
  const subscription = appEvents.addListener('NewDay', handler);
  return () => subscription.remove();
}

/** Returns the timestamp of the start of today. Components that use it render again when a new day starts. */
export function useToday(): number {
  // After a flight to a time zone that is exactly 24 hours apart, only the date changes.
  useExternalValue(subscribeToNewDay, getToday);
  return useExternalValue(subscribeToNewDay, getStartOfToday);
}
