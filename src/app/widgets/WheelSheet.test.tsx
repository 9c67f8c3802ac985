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

function openSheet(...wheels: Wheel[]) {
  const results: string[][] = [];
  const onCancel = () => results.push(['closed']);
  render(
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <OverlayHost />
      <WheelSheet visible wheels={wheels} onConfirm={(...rows) => results.push(rows)} onCancel={onCancel} />
    </SafeAreaInsetsContext>,
  );
  const confirm = () => fireEvent.click(screen.getByText('CONFIRM'));
  return { results, confirm };
}

it('hands back each wheel as it stands, untouched or turned by keys', () => {
  const { results, confirm } = openSheet(
    { label: 'Hour', rows: hours, initialValue: 7 },
    { rows: ['AM', 'PM'], initialValue: 'AM' },
  );
  confirm();
  const hour = screen.getByRole('slider', { name: 'Hour' });
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowDown', 'ArrowUp']) fireEvent.keyDown(hour, { key });
  expect(hour.getAttribute('aria-valuetext')).toBe('08');
  confirm();
  expect(results).toEqual([['07', 'AM'], ['closed'], ['08', 'AM'], ['closed']]);
});

it('leaves a value that is set as it is unless a wheel was turned', () => {
  const onConfirm = jest.fn();
  const wheel = { rows: ['172', '173'], initialValue: 172 };
  render(
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <OverlayHost />
      <WheelSheet
        visible
        hasValue
        title="Height"
        wheels={[wheel]}
        onConfirm={onConfirm}
        onCancel={() => {}}
      />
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
  const { results, confirm } = openSheet({ rows: hours, initialValue: '06' });
  act(() => jest.advanceTimersByTime(500));
  const list = screen.getByRole('slider').firstElementChild as HTMLElement;
  list.scrollTop = 170;
  fireEvent.scroll(list);
  confirm();
  expect(results[0]).toEqual(['08']);
});

it('gives no result while a wheel has no choice', () => {
  const { results, confirm } = openSheet(
    { rows: hours, initialValue: 12 },
    { rows: hours, initialValue: '06' },
  );
  confirm();
  expect(results).toEqual([['closed']]);
});

it('begins anew with each opening, also while the former choice still fades', () => {
  // Otherwise a fade takes no time in tests.
  jest.spyOn(Animated, 'timing').mockReturnValue({ start: () => {}, stop: () => {} } as never);
  const results: string[] = [];
  const createSheet = (wheel?: Wheel) => (
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <OverlayHost />
      <WheelSheet
        visible={wheel !== undefined}
        wheels={wheel ? [wheel] : []}
        onConfirm={(row) => results.push(row)}
        onCancel={() => {}}
      />
    </SafeAreaInsetsContext>
  );
  const { rerender } = render(createSheet({ rows: hours, initialValue: '07' }));
  const getSlider = () => screen.getByRole('slider');
  for (const key of ['End', 'ArrowUp']) fireEvent.keyDown(getSlider(), { key });
  // The page draws again while the sheet is open, and then while it goes.
  rerender(createSheet({ rows: hours, initialValue: '07' }));
  expect(getSlider().getAttribute('aria-valuetext')).toBe('08');
  rerender(createSheet());
  expect(getSlider().getAttribute('aria-valuetext')).toBe('08');

  rerender(createSheet({ rows: ['40', '45'], initialValue: '45' }));
  expect(getSlider().getAttribute('aria-valuetext')).toBe('45');
  fireEvent.click(screen.getByText('CONFIRM'));
  expect(results).toEqual(['45']);
});
