/*
 * Renders the overlay host and drives the static methods of Progress with fake timers, to pin down
 * that a duration belongs to the overlay and not to one card.
 */
import { act, render, screen } from '@testing-library/react';
import { OverlayHost } from './overlay/OverlayHost';
import { Progress } from './Progress';

beforeEach(() => jest.useFakeTimers());

test("a card's timer also hides the card that has replaced it", async () => {
  render(<OverlayHost />);
  // `void` drops the promise, which settles only after the timer has fired, so awaiting it here
  // would block the test.
  await act(async () => void Progress.showProgress({ message: 'first', duration: 1000 }));
  await act(async () => jest.advanceTimersByTime(500));
  await act(async () => void Progress.showProgress({ message: 'second' }));
  expect(screen.queryByText('first')).toBeNull();
  expect(screen.getByText('second')).toBeTruthy();

  // 500 + 500 ms reach the first card's 1000 ms; the second was given no duration.
  await act(async () => jest.advanceTimersByTime(500));
  expect(screen.queryByText('second')).toBeNull();
  expect(Progress.hideProgress()).toBeUndefined();
});
