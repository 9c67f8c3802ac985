/*
 * Tests the two rules of SwipeGroup without rendering rows: plain objects with a `close` mock
 * stand in for them, and a replaced clock sets the time.
 */
import { systemClock } from '../../platform/clock';
import { SwipeGroup } from './SwipeGroup';

it('shows one delete button at a time', () => {
  const [first, second] = [{ close: jest.fn() }, { close: jest.fn() }];
  const swipeGroup = new SwipeGroup();
  swipeGroup.setOpenRow(first);
  swipeGroup.setOpenRow(first);
  expect(first.close).not.toHaveBeenCalled();
  swipeGroup.setOpenRow(second);
  expect(first.close).toHaveBeenCalledTimes(1);
  swipeGroup.closeOpenRow();
  // The group has already let go of the row, so this call does nothing.
  swipeGroup.closeOpenRow();
  expect(second.close).toHaveBeenCalledTimes(1);
});

it('ignores a tap that follows another one within a second', () => {
  let now = 0;
  const swipeGroup = new SwipeGroup({ ...systemClock, now: () => now });
  // Refused taps restart the wait, too: 2499 comes 999 ms after the refused tap at 1500, while
  // 3499 comes exactly 1000 ms later.
  const acceptedTimes = [0, 600, 1500, 2499, 3499].filter((time) => {
    now = time;
    return swipeGroup.acceptTap();
  });
  expect(acceptedTimes).toEqual([0, 3499]);
});
