/*
 * Drives the target and weight pickers by scrolling their lists, and checks what they report to
 * the callback. The tests that scroll share one helper, which needs the row height of the picker
 * at hand. The last test skips rendering and checks the ends of the row lists directly.
 */
import { act, fireEvent, render } from '@testing-library/react';
import { LengthUnit } from '../../platform/units';
import { DataType, TargetChooseDialog } from './TargetChooseDialog';
import { targetRows } from './targetRows';
import { WeightChooseView } from './WeightChooseView';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** Moves one of the shown lists to a row and lets it come to rest there. */
function turn(container: HTMLElement, column: number, row: number, rowHeight: number) {
  // Recognises lists by their scroll snapping and single child. They come in document order, so
  // column 0 is the first wheel.
  const lists = [...container.querySelectorAll<HTMLElement>('*')].filter(
    ({ style, childElementCount }) => childElementCount === 1 && style.scrollSnapType !== '',
  );
  const list = lists[column] as HTMLElement;
  list.scrollTop = row * rowHeight;
  fireEvent.scroll(list);
  act(() => jest.advanceTimersByTime(500));
}

/**
 * Renders the height picker in inches with its row height of 70 already filled in. The returned
 * "turn" calls the helper above, not itself.
 */
function heightInInches(currentValue: number) {
  const sureFunc = jest.fn();
  const { container } = render(
    <TargetChooseDialog
      type={DataType.DATA_HEIGHT}
      unit="in"
      currentValue={currentValue}
      sureFunc={sureFunc}
    />,
  );
  return { sureFunc, turn: (column: number, row: number) => turn(container, column, row, 70) };
}

it('adds feet and inches', () => {
  const { sureFunc, turn } = heightInInches(66);
  expect(sureFunc).not.toHaveBeenCalled();
  // 66 inches is 5 ft 6 in. Row 10 of the inches gives 5 × 12 + 10 = 70. The feet start at 1, so
  // row 5 is 6 ft, and 6 × 12 + 10 = 82.
  turn(1, 10);
  turn(0, 5);
  expect(sureFunc.mock.calls).toEqual([
    [70, 'in'],
    [82, 'in'],
  ]);
});

it('reports nothing while one of two lists has no choice', () => {
  // 8 inches is 0 ft 8 in, and the feet list has no row for 0. Turning the inches to 9 therefore
  // reports nothing yet. Once row 1 selects 2 ft, the result is 2 × 12 + 9 = 33.
  const { sureFunc, turn } = heightInInches(8);
  turn(1, 9);
  expect(sureFunc).not.toHaveBeenCalled();
  turn(0, 1);
  expect(sureFunc.mock.calls).toEqual([[33, 'in']]);
});

it('hands back the text of the row, without the separators it is shown with', () => {
  const sureFunc = jest.fn();
  const { container, getByText } = render(
    <TargetChooseDialog type={DataType.DATA_STEP} unit="steps" currentValue={5000} sureFunc={sureFunc} />,
  );
  expect(getByText('30,000')).toBeTruthy();
  turn(container, 0, 28, 70);
  expect(sureFunc.mock.calls).toEqual([['30000', 'steps']]);
});

it('reports both parts of a weight', () => {
  const sureFunc = jest.fn();
  const { container } = render(
    <WeightChooseView unit="lb" highValue={154} lowValue={0} sureFunc={sureFunc} />,
  );
  turn(container, 1, 5, 88);
  expect(sureFunc.mock.lastCall).toEqual(['154', '0.5']);
  // The pounds start at 44, so row 508 is 552.
  turn(container, 0, 508, 88);
  expect(sureFunc.mock.lastCall).toEqual(['552', '0.5']);
});

it.each([
  [DataType.DATA_HEIGHT, LengthUnit.CM_KM, '50', '250'],
  [DataType.DATA_KCAL, LengthUnit.CM_KM, '100', '5000'],
  [DataType.DATA_KILO, LengthUnit.CM_KM, '1.0', '99.0'],
  [DataType.DATA_KILO, LengthUnit.IN_MI, '1.0', '62.0'],
  [DataType.DATA_HOUR, LengthUnit.CM_KM, '1.0', '10.0'],
])('offers values of kind %i, in length unit %i, from %s to %s', (type, unit, first, last) => {
  // Rows are texts, so the expected "1.0" also pins the decimal that is shown.
  const rows = targetRows(type, unit);
  expect([rows[0], rows.at(-1)]).toEqual([first, last]);
});
