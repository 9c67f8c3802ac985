/*
 * Checks the day that the sheet hands over when the wheels are left alone, turned one after
 * another, or turned while another is still moving. The clock is fixed because the last selectable
 * year is 100 years after the current one, here 2126.
 */
import { fireEvent, screen } from '@testing-library/react';
import { advanceTime, getScreenText, renderScreen, tap, turnWheel } from '../navigation/screenTesting';
import { DateSheet } from './DateSheet';

let confirmedDays: string[];

function openSheet(day: string): void {
  renderScreen(() => (
    <DateSheet visible day={day} onConfirm={(newDay) => confirmedDays.push(newDay)} onCancel={() => {}} />
  ));
}

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10) });
  confirmedDays = [];
});

it('returns the day that the wheels show, whether or not the user has changed it', async () => {
  openSheet('2024-03-31');
  expect(getScreenText()).toMatch(
    /^Date \| 1923 .* \| 2126 \| 01 .* \| 12 \| 01 .* \| 31 \| CANCEL \| CONFIRM$/,
  );
  await tap('CONFIRM');
  // February 2024 has no 31st, so the day is clamped to the 29th.
  turnWheel('Month', '02');
  await tap('CONFIRM');
  turnWheel('Day', '05');
  await tap('CONFIRM');
  expect(confirmedDays).toEqual(['2024-03-31', '2024-02-29', '2024-02-05']);
});

it('keeps the selected day if the year is changed while the day wheel is still turning', async () => {
  openSheet('2023-02-10');
  await advanceTime();
  const list = screen.getByRole('slider', { name: 'Day' }).firstElementChild as HTMLElement;
  // Rows are 64 high and start at day 1, so this offset shows day 20.
  list.scrollTop = 19 * 64;
  fireEvent.scroll(list);
  turnWheel('Year', '1924');
  await tap('CONFIRM');
  expect(confirmedDays).toEqual(['1924-02-20']);
});
