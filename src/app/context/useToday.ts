import { useSyncExternalStore } from 'react';
import { appEvents } from '../../platform/events';
import { startOfToday } from '../../platform/today';

function onNewDay(act: () => void): () => void {
  const subscription = appEvents.addListener('NewDay', act);
  return () => subscription.remove();
}

/** The moment at which today began. What shows a day is drawn again with the next one. */
export const useToday = (): number => useSyncExternalStore(onNewDay, startOfToday);
