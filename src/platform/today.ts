import { AppState } from 'react-native';
import { systemClock, type Timer } from './clock';
import { addDays, startOfDay } from './dates/calendar';
import { appEvents } from './events';
import { Iot } from './native/Iot';

/** How long a clock that was set, or a machine that slept, can go unnoticed. */
const MAX_CHECK_INTERVAL_MS = 60_000;

/** The moment at which today began. Who shows or keeps it hears of the next one by "NewDay". */
export const getStartOfToday = (): number => startOfDay(Date.now()).getTime();

/** Watches for "NewDay" as long as the app runs. */
export function watchForNewDay(): void {
  let currentDayStart = getStartOfToday();
  let timer: Timer | undefined;

  const checkForNewDay = () => {
    const previousDayStart = currentDayStart;
    currentDayStart = getStartOfToday();
    const msUntilMidnight = addDays(currentDayStart, 1).getTime() - Date.now();
    if (timer) systemClock.clearTimeout(timer);
    timer = systemClock.setTimeout(checkForNewDay, Math.min(msUntilMidnight, MAX_CHECK_INTERVAL_MS));
    if (currentDayStart !== previousDayStart) appEvents.emit('NewDay', { previousDayStart });
  };
  /** The phone may have travelled. */
  const updateTimeZone = () => void Iot.appManager.getTimeZone().then(checkForNewDay, checkForNewDay);

  updateTimeZone();
  appEvents.addListener('TimeChangeEvent', updateTimeZone);
  AppState.addEventListener('change', (state) => {
    if (state === 'active') updateTimeZone();
  });
}
