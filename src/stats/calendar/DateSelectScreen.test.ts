/*
 * Runs the calendar screen through its view with a fixed clock and mock callbacks. One test
 * follows a whole visit: tapping days, loading an earlier month by key and by finger, reaching the
 * first month and closing the screen.
 */
import { cleanup, fireEvent } from '@testing-library/react';
import {
  advanceTime,
  findElement,
  getScreenText,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
import { DateSelectScreenView } from './DateSelectScreenView';

/** Pulls down the calendars with a finger. This also loads an earlier month. */
function pullDown(title: string): void {
  const month = findElement(title);
  // The finger moves 200 points down, from 100 to 300.
  const [startTouch, endTouch] = [100, 300].map((pageY) => ({ identifier: 0, pageY }));
  fireEvent.touchStart(month, { touches: [startTouch], changedTouches: [startTouch] });
  fireEvent.touchMove(month, { touches: [endTouch], changedTouches: [endTouch] });
  fireEvent.touchEnd(month, { touches: [], changedTouches: [endTouch] });
}

it('passes on the tapped day of the current or an earlier month', async () => {
  jest.useFakeTimers({ now: new Date(2023, 1, 10, 12) });
  const [dateSelectCallBack, quitCallback] = [jest.fn(), jest.fn()];
  const { pop } = renderScreen(DateSelectScreenView, { dateSelectCallBack, quitCallback });
  expect(getScreenText()).toMatch(
    /^Filter by date \| Feb,2023 \| Mon. \| Tue. \| .* \| Sun. \| 1 \| 2 \| .* \| 28$/,
  );
  // The clock stands at February 10, so the 11th is still in the future and its button is
  // disabled.
  await tap('Feb 11');
  expect(dateSelectCallBack).not.toHaveBeenCalled();
  await tap('Feb 10');
  fireEvent.keyDown(findElement('Feb,2023'), { key: 'ArrowUp' });
  await advanceTime();
  await tap('Jan 31', 'Feb 9');
  expect(dateSelectCallBack.mock.calls).toEqual([
    [new Date(2023, 1, 10)],
    [new Date(2023, 0, 31)],
    [new Date(2023, 1, 9)],
  ]);
  // The mocked `pop` leaves the screen mounted, which is why three days can be tapped in a row.
  expect(pop).toHaveBeenCalledTimes(3);

  pullDown('Jan,2023');
  await advanceTime();
  expect(getScreenText()).toMatch(
    /^Filter by date \| Jan,2023 \| .* \| 31 \| Feb,2023 \| .* \| No more data$/,
  );
  expect(quitCallback).not.toHaveBeenCalled();
  cleanup();
  expect(quitCallback).toHaveBeenCalledTimes(1);
});
