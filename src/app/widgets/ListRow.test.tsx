import { fireEvent, render, screen } from '@testing-library/react';
import { SwitchRow } from './ListRow';

it.each([
  ['anywhere on the row', true, 2],
  ['only on the switch', false, 1],
])('reacts to taps %s, once for each tap', (_, isRowTappable, callCount) => {
  const onChange = jest.fn();
  render(<SwitchRow title="Camera" isOn={false} isRowTappable={isRowTappable} onChange={onChange} />);
  fireEvent.click(screen.getByRole('switch', { name: 'Camera' }));
  fireEvent.click(screen.getByText('Camera'));
  expect(onChange.mock.calls).toEqual(Array.from({ length: callCount }, () => [true]));
});
