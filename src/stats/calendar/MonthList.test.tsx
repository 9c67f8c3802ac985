/*
 * Renders the month list on its own, with 24 months and empty days, to check two things: that
 * distant months get no calendar, and that scrolling up at the top asks for more.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { MonthList } from './MonthList';
import type { Month } from './monthGrid';

/**
 * The month runs from 0 to 23 within one year, which gives every entry a different key.
 */
const months = Array.from({ length: 24 }, (_, index): Month => ({ year: 2024, month: index }));

it('renders only months near the visible ones, and loads more after a mouse wheel turn or key press at the top', () => {
  jest.useFakeTimers();
  const onLoadMore = jest.fn();
  const insets = { top: 24, bottom: 0, left: 0, right: 0 };
  render(
    <SafeAreaInsetsContext value={insets}>
      <MonthList months={months} rowHeight={42} renderDay={() => null} onLoadMore={onLoadMore} />
    </SafeAreaInsetsContext>,
  );
  const headings = screen.getAllByRole('heading');
  expect(headings[0]?.textContent).toBe('Jan,2024');
  expect(headings.length).toBeLessThan(8);

  const firstHeading = headings[0] as HTMLElement;
  // Three events in quick succession stand for one turn of the wheel, so they must lead to a
  // single call, made only once the wheel has been idle for 150 ms.
  for (const deltaY of [-100, -60, -20]) fireEvent.wheel(firstHeading, { deltaY });
  expect(onLoadMore).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(200));
  expect(onLoadMore).toHaveBeenCalledTimes(1);
  fireEvent.wheel(firstHeading, { deltaY: 100 });
  act(() => jest.advanceTimersByTime(200));
  expect(onLoadMore).toHaveBeenCalledTimes(1);
  // A key press needs no idle time, so the call comes at once.
  fireEvent.keyDown(firstHeading, { key: 'PageUp' });
  expect(onLoadMore).toHaveBeenCalledTimes(2);
});
