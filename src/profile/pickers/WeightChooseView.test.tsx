import { act, fireEvent, render, screen } from '@testing-library/react';
import { WeightChooseView } from './WeightChooseView';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

function turnWheel(column: number, row: number) {
  const list = screen.getAllByRole('slider')[column]?.firstElementChild as HTMLElement;
  list.scrollTop = row * 88;
  fireEvent.scroll(list);
  act(() => jest.advanceTimersByTime(500));
}

it('reports the whole number and the tenths of a weight', () => {
  const sureFunc = jest.fn();
  render(<WeightChooseView unit="lb" highValue={154} lowValue={0} sureFunc={sureFunc} />);
  turnWheel(1, 5);
  expect(sureFunc.mock.lastCall).toEqual(['154', '0.5']);
  turnWheel(0, 508);
  expect(sureFunc.mock.lastCall).toEqual(['552', '0.5']);
});
