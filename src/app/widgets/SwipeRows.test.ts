/*
 * Drives SwipeRows with mocked rows and a settable clock: opening another row must close the
 * previous one, and taps must keep their distance.
 */
import { systemClock } from '../../platform/clock';
import { SwipeRows } from './SwipeRows';

it('shows one button at a time', () => {
  const [first, second] = [{ close: jest.fn() }, { close: jest.fn() }];
  const rows = new SwipeRows();
  rows.opened(first);
  rows.opened(first);
  expect(first.close).not.toHaveBeenCalled();
  rows.opened(second);
  expect(first.close).toHaveBeenCalledTimes(1);
  rows.close();
  rows.close();
  expect(second.close).toHaveBeenCalledTimes(1);
});

it('takes a tap only after a second without one', () => {
  let now = 0;
  const rows = new SwipeRows({ ...systemClock, now: () => now });
  // 1500 is 900 ms after the tap at 600, and 2499 is 999 ms after 1500, so only 3499 follows a
  // full second.
  const taken = [0, 600, 1500, 2499, 3499].filter((time) => {
    now = time;
    return rows.takesTap();
  });
  expect(taken).toEqual([0, 3499]);
});
