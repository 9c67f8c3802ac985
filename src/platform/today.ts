import { AppState } from 'react-native';
import { systemClock, type Timer } from './clock';
import { addDays, formatDate, startOfDay } from './dates/calendar';
import { appEvents } from './events';
import { Iot } from './native/Iot';

/** Check at least this often, because the phone's clock can be changed and timers stop while a computer sleeps. */
const MAX_CHECK_INTERVAL_MS = 60_000;

/**
 * Returns the time in milliseconds at which today began. Code that stores or shows this value has to listen to
 * "NewDay".
 */
export const getStartOfToday = (): number => startOfDay(Date.now()).getTime();

/** Returns today's date as YYYY-MM-DD. Unlike a timestamp, it stays the same day if the time zone changes. */
export const getToday = (): string => formatDate(Date.now(), 'YYYY-MM-DD');

/** Emits "NewDay" whenever a new day begins, until the app ends. */
export function emitNewDayEvents(): void {
  let currentDay = getToday();
  let currentDayStart = getStartOfToday();
  let timer: Timer | undefined;

  const checkForNewDay = () => {
    const [previousDay, previousDayStart] = [currentDay, currentDayStart];
    currentDay = getToday();
    currentDayStart = getStartOfToday();
    const msUntilMidnight = addDays(currentDayStart, 1).getTime() - Date.now();
    if (timer) systemClock.clearTimeout(timer);
    timer = systemClock.setTimeout(checkForNewDay, Math.min(msUntilMidnight, MAX_CHECK_INTERVAL_MS));
    // If the new time zone is exactly 24 hours apart, only the date changes.
    if (currentDay !== previousDay || currentDayStart !== previousDayStart)
      appEvents.emit('NewDay', { previousDay });
  };
  /** Updates the time zone first, because the user may have travelled. */
  const updateTimeZone = () => void Iot.appManager.getTimeZone().then(checkForNewDay, checkForNewDay);

  updateTimeZone();
  appEvents.addListener('TimeChangeEvent', updateTimeZone);
  AppState.addEventListener('change', (state) => {
    if (state === 'active') updateTimeZone();
  });
}
