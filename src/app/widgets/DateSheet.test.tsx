import { fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { DateSheet } from './DateSheet';
import { OverlayHost } from './overlay/OverlayHost';

function openSheet(day: string) {
  const confirmedDays: string[] = [];
  render(
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <OverlayHost />
      <DateSheet visible day={day} onConfirm={(day) => confirmedDays.push(day)} onCancel={() => {}} />
    </SafeAreaInsetsContext>,
  );
  const confirm = () => fireEvent.click(screen.getByText('CONFIRM'));
  return { confirmedDays, confirm };
}

it('returns the day that the wheels show, whether or not the user has changed it', () => {
  const { confirmedDays, confirm } = openSheet('2024-03-31');
  confirm();
  const [, month] = screen.getAllByRole('slider');
  for (const key of ['Home', 'ArrowDown']) fireEvent.keyDown(month as HTMLElement, { key });
  confirm();
  expect(confirmedDays).toEqual(['2024-03-31', '2024-02-29']);
});

it('keeps the selected day if the year is changed while the day wheel is still turning', () => {
  const { confirmedDays, confirm } = openSheet('2023-02-10');
  const [year, , day] = screen.getAllByRole('slider') as HTMLElement[];
  const list = day?.firstElementChild as HTMLElement;
  list.scrollTop = 19 * 64;
  fireEvent.scroll(list);
  for (const key of ['Home', 'ArrowDown']) fireEvent.keyDown(year as HTMLElement, { key });
  confirm();
  expect(confirmedDays).toEqual(['1924-02-20']);
});
