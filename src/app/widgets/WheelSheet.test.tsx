import { act, fireEvent, render, screen } from '@testing-library/react';
import { Animated } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { OverlayHost } from './overlay/OverlayHost';
import type { Wheel } from './WheelGroup';
import { WheelSheet } from './WheelSheet';

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

const hours = ['06', '07', '08', '09'];

function open(...wheels: Wheel[]) {
  const answers: string[][] = [];
  const onCancel = () => answers.push(['closed']);
  render(
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <OverlayHost />
      <WheelSheet visible wheels={wheels} onConfirm={(...rows) => answers.push(rows)} onCancel={onCancel} />
    </SafeAreaInsetsContext>,
  );
  const confirm = () => fireEvent.click(screen.getByText('CONFIRM'));
  return { answers, confirm };
}

it('hands back each wheel as it stands, untouched or turned by keys', () => {
  const { answers, confirm } = open(
    { label: 'Hour', rows: hours, start: 7 },
    { rows: ['AM', 'PM'], start: 'AM' },
  );
  confirm();
  const hour = screen.getByRole('slider', { name: 'Hour' });
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowDown', 'ArrowUp']) fireEvent.keyDown(hour, { key });
  expect(hour.getAttribute('aria-valuetext')).toBe('08');
  confirm();
  expect(answers).toEqual([['07', 'AM'], ['closed'], ['08', 'AM'], ['closed']]);
});

it('leaves a value that is set as it is unless a wheel was turned', () => {
  const onConfirm = jest.fn();
  const wheel = { rows: ['172', '173'], start: 172 };
  render(
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <OverlayHost />
      <WheelSheet visible isSet title="Height" wheels={[wheel]} onConfirm={onConfirm} onCancel={() => {}} />
    </SafeAreaInsetsContext>,
  );
  fireEvent.click(screen.getByText('CONFIRM'));
  expect(onConfirm).not.toHaveBeenCalled();
  // A wheel without a name has the sheet's.
  fireEvent.keyDown(screen.getByRole('slider', { name: 'Height' }), { key: 'ArrowDown' });
  fireEvent.click(screen.getByText('CONFIRM'));
  // The value may lie between the rows: the one that he has come back to is a choice as well.
  fireEvent.keyDown(screen.getByRole('slider'), { key: 'ArrowUp' });
  fireEvent.click(screen.getByText('CONFIRM'));
  expect(onConfirm.mock.calls).toEqual([['173'], ['172']]);
});

it('takes the row that the user sees, although the wheel still moves', () => {
  const { answers, confirm } = open({ rows: hours, start: '06' });
  act(() => jest.advanceTimersByTime(500));
  const list = screen.getByRole('slider').firstElementChild as HTMLElement;
  list.scrollTop = 170;
  fireEvent.scroll(list);
  confirm();
  expect(answers[0]).toEqual(['08']);
});

it('gives no result while a wheel has no choice', () => {
  const { answers, confirm } = open({ rows: hours, start: 12 }, { rows: hours, start: '06' });
  confirm();
  expect(answers).toEqual([['closed']]);
});

it('begins anew with each opening, also while the former choice still fades', () => {
  // Otherwise a fade takes no time in tests.
  jest.spyOn(Animated, 'timing').mockReturnValue({ start: () => {}, stop: () => {} } as never);
  const answers: string[] = [];
  const sheet = (wheel?: Wheel) => (
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <OverlayHost />
      <WheelSheet
        visible={wheel !== undefined}
        wheels={wheel ? [wheel] : []}
        onConfirm={(row) => answers.push(row)}
        onCancel={() => {}}
      />
    </SafeAreaInsetsContext>
  );
  const { rerender } = render(sheet({ rows: hours, start: '07' }));
  const slider = () => screen.getByRole('slider');
  for (const key of ['End', 'ArrowUp']) fireEvent.keyDown(slider(), { key });
  // The page draws again while the sheet is open, and then while it goes.
  rerender(sheet({ rows: hours, start: '07' }));
  expect(slider().getAttribute('aria-valuetext')).toBe('08');
  rerender(sheet());
  expect(slider().getAttribute('aria-valuetext')).toBe('08');

  rerender(sheet({ rows: ['40', '45'], start: '45' }));
  expect(slider().getAttribute('aria-valuetext')).toBe('45');
  fireEvent.click(screen.getByText('CONFIRM'));
  expect(answers).toEqual(['45']);
});
