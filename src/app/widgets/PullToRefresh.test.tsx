/*
 * Simulates touches on the browser variant of the pull gesture, with `isRefreshing` true from the
 * start, so that a spinner can only appear because of a pull.
 */
import { fireEvent, screen } from '@testing-library/react';
import { findElement, renderScreen } from '../navigation/screenTesting';
import { PullToRefresh } from './PullToRefresh';
import { Text } from './Text';

it('refreshes its content only if the user pulls it down far enough', () => {
  const onRefresh = jest.fn();
  renderScreen(() => (
    <PullToRefresh isRefreshing onRefresh={onRefresh}>
      <Text>Steps</Text>
    </PullToRefresh>
  ));
  // The app refreshes its data by itself. The user sees this only after a pull.
  expect(screen.queryByRole('progressbar')).toBeNull();
  // The content moves half the finger's distance, and 64 is needed: -300 is clamped to 0, 100
  // gives 50, and 140 gives 70.
  const refreshCounts = [-300, 100, 140].map((distance) => {
    const content = findElement('Steps');
    const startTouch = { identifier: 0, pageY: 300 };
    const endTouch = { identifier: 0, pageY: 300 + distance };
    fireEvent.touchStart(content, { touches: [startTouch], changedTouches: [startTouch] });
    fireEvent.touchMove(content, { touches: [endTouch], changedTouches: [endTouch] });
    fireEvent.touchEnd(content, { touches: [], changedTouches: [endTouch] });
    return onRefresh.mock.calls.length;
  });
  // These are running totals of calls, not calls per pull.
  expect(refreshCounts).toEqual([0, 0, 1]);
  expect(screen.queryByRole('progressbar')).not.toBeNull();
});
