/*
 * Runs the whole sheet, from key presses and scrolling to the confirmed rows. `openSheet` records
 * confirmed rows and close requests in one list, so their order is checked too: a confirmation
 * passes on the rows first and then asks to close. Fake timers let a test act before a moving
 * wheel has stopped.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { Animated } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { getScreenText, turnWheel } from '../navigation/screenTesting';
import { OverlayHost } from './overlay/OverlayHost';
import type { Wheel } from './WheelGroup';
import { WheelSheet } from './WheelSheet';

beforeEach(() => jest.useFakeTimers());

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

it('returns the row of each wheel, whether or not the user has turned it with the keyboard', () => {
  const { results, confirm } = openSheet(
    { label: 'Hour', rows: hours, initialValue: 7 },
    { rows: ['AM', 'PM'], initialValue: 'AM' },
  );
  // The test never sets `visible` to false, so the sheet can be confirmed twice. The number 7
  // selects '07' because values are also compared as numbers.
  confirm();
  const hour = screen.getByRole('slider', { name: 'Hour' });
  // From '07', the third step down finds no row after '09', so the step up ends at '08'.
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowDown', 'ArrowUp']) fireEvent.keyDown(hour, { key });
  expect(hour.getAttribute('aria-valuetext')).toBe('08');
  confirm();
  expect(results).toEqual([['07', 'AM'], ['closed'], ['08', 'AM'], ['closed']]);
});

it('shows the unit of the selected row, except for a row without one', () => {
  openSheet({
    label: 'Interval',
    rows: ['Off', '5', '10'],
    initialValue: 5,
    unit: 'min',
    rowWithoutUnit: 'Off',
  });
  expect(getScreenText()).toBe('Off | 5 | 10 | min | CANCEL | CONFIRM');
  turnWheel('Interval', 'Off');
  expect(getScreenText()).toBe('Off | 5 | 10 | CANCEL | CONFIRM');
});

it('keeps an existing value unless the user turns a wheel', () => {
  const onConfirm = jest.fn();
  const wheel = { rows: ['172', '173'], initialValue: 172 };
  render(
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <OverlayHost />
      <WheelSheet
        visible
        hasExistingValue
        title="Height"
        wheels={[wheel]}
        onConfirm={onConfirm}
        onCancel={() => {}}
      />
    </SafeAreaInsetsContext>,
  );
  // No row differs from the initial one yet, so with an existing value the sheet asks to close
  // without passing one on.
  fireEvent.click(screen.getByText('CONFIRM'));
  expect(onConfirm).not.toHaveBeenCalled();
  // A wheel without a label has the title of the sheet.
  fireEvent.keyDown(screen.getByRole('slider', { name: 'Height' }), { key: 'ArrowDown' });
  fireEvent.click(screen.getByText('CONFIRM'));
  // The existing value may be between two rows. So going back to the initial row counts as a selection, too.
  fireEvent.keyDown(screen.getByRole('slider'), { key: 'ArrowUp' });
  // `hasChanged` stays true once a row has differed, so '172' is passed on although it equals the
  // initial row.
  fireEvent.click(screen.getByText('CONFIRM'));
  expect(onConfirm.mock.calls).toEqual([['173'], ['172']]);
});

it('selects the row that the user sees, even if the wheel is still moving', () => {
  const { results, confirm } = openSheet({ rows: hours, initialValue: '06' });
  act(() => jest.advanceTimersByTime(500));
  const list = screen.getByRole('slider').firstElementChild as HTMLElement;
  list.scrollTop = 170;
  fireEvent.scroll(list);
  // No time passes between the scroll and this click, so the row has to arrive through `onChange`,
  // which doesn't wait for the stop. With rows 88 high, 170 / 88 is about 1.9, so row 2, '08', is
  // the nearest.
  confirm();
  expect(results[0]).toEqual(['08']);
});

it('returns nothing while a wheel has no selection', () => {
  const { results, confirm } = openSheet(
    { rows: hours, initialValue: 12 },
    { rows: hours, initialValue: '06' },
  );
  // No row matches 12, so only one of the two wheels has a row. `onConfirm` is skipped, but
  // `onCancel` is still called.
  confirm();
  expect(results).toEqual([['closed']]);
});

it("starts with new values each time it's opened, even while the previous content is still fading out", () => {
  // By default, a fade takes no time in tests.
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
  // The screen renders again while the sheet is open, and again while it's closing.
  rerender(createSheet({ rows: hours, initialValue: '07' }));
  // End leads to '09' and ArrowUp to '08'. The initial value '07' is passed again, but it's read
  // only once, so the user's choice survives.
  expect(getSlider().getAttribute('aria-valuetext')).toBe('08');
  rerender(createSheet());
  expect(getSlider().getAttribute('aria-valuetext')).toBe('08');

  rerender(createSheet({ rows: ['40', '45'], initialValue: '45' }));
  // `getByRole` throws if it finds two sliders, so this also checks that the new wheel has
  // replaced the one that is fading out.
  expect(getSlider().getAttribute('aria-valuetext')).toBe('45');
  fireEvent.click(screen.getByText('CONFIRM'));
  expect(results).toEqual(['45']);
});
