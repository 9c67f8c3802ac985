/*
 * Drives the wheels of TargetChooseDialog by scrolling their lists under fake timers, and checks
 * what reaches `sureFunc` during and after a turn. The last test skips the rendering and checks
 * only the first and last rows that getTargetRows returns.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { LengthUnit } from '../../platform/units';
import { DataType, TargetChooseDialog } from './TargetChooseDialog';
import { getTargetRows } from './targetRows';

beforeEach(() => jest.useFakeTimers());

function openDialog(type: DataType, unit: string, currentValue: number) {
  const sureFunc = jest.fn();
  render(<TargetChooseDialog type={type} unit={unit} currentValue={currentValue} sureFunc={sureFunc} />);
  /** Scrolls the wheel with this unit to a row. */
  const scrollToRow = (wheelUnit: string, row: number) => {
    const wheel = screen.getByLabelText(wheelUnit, { selector: '[role=slider]' });
    const list = wheel.firstElementChild as HTMLElement;
    // Must match the `rowHeight` of 70 in TargetChooseDialog: row 10 is at 700 pixels.
    list.scrollTop = row * 70;
    fireEvent.scroll(list);
  };
  return { sureFunc, scrollToRow };
}

/**
 * Lets the timers of the wheels run out. `act` applies the state updates that they cause before
 * the test goes on.
 */
const waitForStop = () => act(() => jest.advanceTimersByTime(500));

it('adds feet and inches, even while the wheels are turning', () => {
  const { sureFunc, scrollToRow } = openDialog(DataType.DATA_HEIGHT, 'in', 66);
  waitForStop();
  expect(sureFunc).not.toHaveBeenCalled();
  scrollToRow('in', 10);
  // 66 inches are 5 ft 6 in. With the inch wheel on 10, the height is 5 * 12 + 10 = 70, reported
  // before the wheel has stopped.
  expect(sureFunc.mock.lastCall).toEqual([70, 'in']);
  waitForStop();
  scrollToRow('ft', 5);
  waitForStop();
  // The feet rows start at 1, so row 5 is 6 ft: 6 * 12 + 10 = 82.
  expect(sureFunc.mock.lastCall).toEqual([82, 'in']);
});

it('reports nothing while one of two wheels has no selection', () => {
  // 8 inches are 0 ft 8 in, and the feet wheel has no row for 0. Later, row 1 selects 2 ft, which
  // gives 2 * 12 + 9 = 33.
  const { sureFunc, scrollToRow } = openDialog(DataType.DATA_HEIGHT, 'in', 8);
  waitForStop();
  scrollToRow('in', 9);
  waitForStop();
  expect(sureFunc).not.toHaveBeenCalled();
  scrollToRow('ft', 1);
  expect(sureFunc.mock.lastCall).toEqual([33, 'in']);
});

it('returns the selected value without thousands separators', () => {
  const { sureFunc, scrollToRow } = openDialog(DataType.DATA_STEP, 'steps', 5000);
  expect(screen.getByText('30,000')).toBeTruthy();
  waitForStop();
  scrollToRow('steps', 28);
  expect(sureFunc.mock.lastCall).toEqual(['30000', 'steps']);
});

it.each([
  [DataType.DATA_HEIGHT, LengthUnit.CM_KM, '50', '250'],
  [DataType.DATA_KCAL, LengthUnit.CM_KM, '100', '5000'],
  [DataType.DATA_KILO, LengthUnit.CM_KM, '1.0', '99.0'],
  [DataType.DATA_KILO, LengthUnit.IN_MI, '1.0', '62.0'],
  [DataType.DATA_HOUR, LengthUnit.CM_KM, '1.0', '10.0'],
])('offers values of type %i (length unit %i) from %s to %s', (type, unit, first, last) => {
  const rows = getTargetRows(type, unit);
  expect([rows[0], rows.at(-1)]).toEqual([first, last]);
});
