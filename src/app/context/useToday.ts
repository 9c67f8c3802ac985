import { useSyncExternalStore } from 'react';
import { appEvents } from '../../platform/events';
import { getStartOfToday } from '../../platform/today';

function subscribeToNewDay(handler: () => void): () => void {
  const subscription = appEvents.addListener('NewDay', handler);
  return () => subscription.remove();
}

/** The moment at which today began. What shows a day is drawn again with the next one. */
export const useToday = (): number => useSyncExternalStore(subscribeToNewDay, getStartOfToday);
