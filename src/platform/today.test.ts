/*
 * Drives the "NewDay" emitter with fake timers through midnight, a return from the background and
 * changes of time zone. The emitter is started once, so each step builds on the day that the
 * previous one left behind.
 */
import { AppState } from 'react-native';
import { appEvents } from './events';
import { Iot } from './native/Iot';
import { defaultTimeZone, setTimeZone } from './testing';
import { emitNewDayEvents } from './today';

const onNewDay = jest.fn();
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

beforeEach(() => setTimeZone('Europe/Berlin'));
afterEach(() => setTimeZone(defaultTimeZone));

it('reports a new day at midnight, on return to the app, and in another time zone', async () => {
  // Month 2 is March. Midnight is 30 seconds away, less than the longest check interval, so the
  // timer is set for exactly 30,000 ms.
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 23, 59, 30) });
  const addAppStateListener = jest.spyOn(AppState, 'addEventListener');
  const getTimeZone = jest.spyOn(Iot.appManager, 'getTimeZone').mockResolvedValue('Europe/Berlin');
  appEvents.addListener('NewDay', onNewDay);
  emitNewDayEvents();

  await advanceTime(29_999);
  expect(onNewDay).not.toHaveBeenCalled();
  await advanceTime(1);
  expect(onNewDay).toHaveBeenLastCalledWith({ previousDay: '2026-03-10' });

  // While the app is in the background, its timers don't run.
  jest.setSystemTime(new Date(2026, 2, 12, 9));
  // Calls the listener that the emitter registered. Advancing by 0 ms then lets the time zone
  // promise settle.
  addAppStateListener.mock.lastCall?.[1]('active');
  await advanceTime(0);
  expect(onNewDay).toHaveBeenLastCalledWith({ previousDay: '2026-03-11' });

  expect(onNewDay).toHaveBeenCalledTimes(2);

  // In Honolulu, the day begins at the same time as in Kiritimati, but it has another date.
  for (const timeZone of ['America/New_York', 'Pacific/Kiritimati', 'Pacific/Honolulu']) {
    onNewDay.mockClear();
    // The zone must change before the promise resolves, because the check for a new day runs right
    // after it.
    getTimeZone.mockImplementation(async () => {
      setTimeZone(timeZone);
      return timeZone;
    });
    appEvents.emit('TimeChangeEvent', { value: 'isChange' });
    await advanceTime(0);
    expect(onNewDay.mock.calls).toEqual([[{ previousDay: '2026-03-12' }]]);
  }
});
