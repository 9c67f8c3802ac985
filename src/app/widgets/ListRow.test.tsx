import { fireEvent, render, screen } from '@testing-library/react';
import { SwitchRow } from './ListRow';

it.each([
  ['anywhere on the row', true, 2],
  ['on the switch alone', false, 1],
])('takes taps %s, each of them once', (_, isRowTappable, callCount) => {
  const onChange = jest.fn();
  render(<SwitchRow title="Camera" isOn={false} isRowTappable={isRowTappable} onChange={onChange} />);
  fireEvent.click(screen.getByRole('switch', { name: 'Camera' }));
  fireEvent.click(screen.getByText('Camera'));
  expect(onChange.mock.calls).toEqual(Array.from({ length: callCount }, () => [true]));
});
