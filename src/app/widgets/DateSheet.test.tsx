import { fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { DateSheet } from './DateSheet';
import { OverlayHost } from './overlay/OverlayHost';

it('hands back the day as it stands, untouched or turned', () => {
  const days: string[] = [];
  render(
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <OverlayHost />
      <DateSheet visible day="2024-03-31" onConfirm={(day) => days.push(day)} onCancel={() => {}} />
    </SafeAreaInsetsContext>,
  );
  const confirm = () => fireEvent.click(screen.getByText('CONFIRM'));
  confirm();
  const [, month] = screen.getAllByRole('slider');
  for (const key of ['Home', 'ArrowDown']) fireEvent.keyDown(month as HTMLElement, { key });
  confirm();
  expect(days).toEqual(['2024-03-31', '2024-02-29']);
});
