/*
 * Checks the tap filter, the long press and the delayed actions on fake timers, which also control
 * the clock.
 */
import { TouchFilter } from './TouchFilter';
import { useDelayService } from './useDelayService';
import { usePressService } from './usePressService';

beforeEach(() => {
  jest.useFakeTimers();
  // The filter keeps its times in a static map, which would carry over into the next test.
  TouchFilter.timeMap.clear();
});

it('accepts a tap only if the last accepted one was longer ago than the interval', () => {
  // The taps come at 0, 300, 400 and 401 ms. The last one passes because refused taps don't
  // restart the interval, and exactly 400 ms isn't enough.
  const results = [0, 300, 100, 1].map((elapsedMs) => {
    jest.advanceTimersByTime(elapsedMs);
    return TouchFilter.filter();
  });
  expect(results).toEqual([true, false, false, true]);
  expect(TouchFilter.filter(600, 'other')).toBe(true);
  expect(TouchFilter.filter(600, 'other')).toBe(false);
  // A clock that is set back must not block taps until it catches up.
  jest.setSystemTime(Date.now() - 3_600_000);
  expect(TouchFilter.filter(600, 'other')).toBe(true);
});

it('distinguishes a long press from a short one', async () => {
  const press = usePressService(2000);
  const onHeld = jest.fn();

  void press.onPressIn().then(onHeld);
  await jest.advanceTimersByTimeAsync(1999);
  await expect(press.onPressOut()).resolves.toBe(false);
  await jest.advanceTimersByTimeAsync(5000);
  expect(onHeld).not.toHaveBeenCalled();

  void press.onPressIn().then(onHeld);
  await jest.advanceTimersByTimeAsync(2000);
  expect(onHeld).toHaveBeenCalledTimes(1);
  await expect(press.onPressOut()).resolves.toBe(true);
  // A release without a press before it rejects, with no reason.
  await expect(press.onPressOut()).rejects.toBeUndefined();

  // A click that counted as a long press is never released.
  void press.onPressIn();
  await jest.advanceTimersByTimeAsync(2000);
  void press.onPressIn();
  await expect(press.onPressOut()).resolves.toBe(false);
});

it('cancels a delayed action when its screen is closed', () => {
  const service = useDelayService();
  const action = jest.fn();
  service.delay(action);
  service.setIsDestroyFlag(true);
  // While the flag is set, new actions are dropped as well.
  service.delay(action);
  jest.advanceTimersByTime(5000);
  expect(action).not.toHaveBeenCalled();

  service.setIsDestroyFlag(false);
  service.delay(action, 10);
  jest.advanceTimersByTime(10);
  expect(action).toHaveBeenCalledTimes(1);
});
