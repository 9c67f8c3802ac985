import { AppState } from 'react-native';
import { appEvents } from './events';
import { Iot } from './native/Iot';
import { defaultTimeZone, setTimeZone } from './testing';
import { followDays, startOfToday } from './today';

const onNewDay = jest.fn();
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);

beforeEach(() => setTimeZone('Europe/Berlin'));
afterEach(() => {
  jest.useRealTimers();
  setTimeZone(defaultTimeZone);
});

it('tells of each new day, however it comes', async () => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 23, 59, 30) });
  const returnToApp = jest.spyOn(AppState, 'addEventListener');
  const zone = jest.spyOn(Iot.appManager, 'getTimeZone').mockResolvedValue('Europe/Berlin');
  appEvents.addListener('NewDay', onNewDay);
  const tuesday = startOfToday();
  followDays();

  await pass(29_999);
  expect(onNewDay).not.toHaveBeenCalled();
  await pass(1);
  expect(onNewDay).toHaveBeenLastCalledWith({ before: tuesday });

  // A phone in the pocket: no timer runs.
  const wednesday = startOfToday();
  jest.setSystemTime(new Date(2026, 2, 12, 9));
  returnToApp.mock.lastCall?.[1]('active');
  await pass(0);
  expect(onNewDay).toHaveBeenLastCalledWith({ before: wednesday });

  const thursday = startOfToday();
  zone.mockImplementation(async () => {
    setTimeZone('America/New_York');
    return 'America/New_York';
  });
  appEvents.emit('TimeChangeEvent', { value: 'isChange' });
  await pass(0);
  expect(onNewDay).toHaveBeenLastCalledWith({ before: thursday });
  expect(onNewDay).toHaveBeenCalledTimes(3);
});
