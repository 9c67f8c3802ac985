import { AppState } from 'react-native';
import { systemClock, type Timer } from './clock';
import { addDays, startOfDay } from './dates/calendar';
import { appEvents } from './events';
import { Iot } from './native/Iot';

/** How long a clock that was set, or a machine that slept, can go unnoticed. */
const LONGEST_WAIT_MS = 60_000;

/** The moment at which today began. Who shows or keeps it hears of the next one by "NewDay". */
export const startOfToday = (): number => startOfDay(Date.now()).getTime();

/** Watches for "NewDay" as long as the app runs. */
export function followDays(): void {
  let known = startOfToday();
  let timer: Timer | undefined;

  const look = () => {
    const before = known;
    known = startOfToday();
    const untilMidnight = addDays(known, 1).getTime() - Date.now();
    if (timer) systemClock.clearTimeout(timer);
    timer = systemClock.setTimeout(look, Math.min(untilMidnight, LONGEST_WAIT_MS));
    if (known !== before) appEvents.emit('NewDay', { before });
  };
  /** The phone may have travelled. */
  const askPhone = () => void Iot.appManager.getTimeZone().then(look, look);

  askPhone();
  appEvents.addListener('TimeChangeEvent', askPhone);
  AppState.addEventListener('change', (state) => {
    if (state === 'active') askPhone();
  });
}
