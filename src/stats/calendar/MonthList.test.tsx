import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { MonthList } from './MonthList';
import type { Month } from './monthGrid';

const months = Array.from({ length: 24 }, (_, index): Month => ({ year: 2024, month: index }));

it('draws the months near the screen only, and takes a turn of the wheel or a key at the top for a pull', () => {
  jest.useFakeTimers();
  const onPull = jest.fn();
  const insets = { top: 24, bottom: 0, left: 0, right: 0 };
  const monthTitle = ({ month }: Month) => `Month ${month}`;
  render(
    <SafeAreaInsetsContext value={insets}>
      <MonthList
        months={months}
        monthTitle={monthTitle}
        rowHeight={42}
        renderDay={() => null}
        onPull={onPull}
      />
    </SafeAreaInsetsContext>,
  );
  const headings = screen.getAllByRole('heading');
  expect(headings[0]?.textContent).toBe('Month 0');
  expect(headings.length).toBeLessThan(8);

  const first = headings[0] as HTMLElement;
  for (const deltaY of [-100, -60, -20]) fireEvent.wheel(first, { deltaY });
  expect(onPull).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(200));
  expect(onPull).toHaveBeenCalledTimes(1);
  fireEvent.wheel(first, { deltaY: 100 });
  act(() => jest.advanceTimersByTime(200));
  expect(onPull).toHaveBeenCalledTimes(1);
  fireEvent.keyDown(first, { key: 'PageUp' });
  expect(onPull).toHaveBeenCalledTimes(2);
  jest.useRealTimers();
});
