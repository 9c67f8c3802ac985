import { fireEvent, render, screen } from '@testing-library/react';
import { findElement, getScreenText, renderScreen, tap } from '../navigation/screenTesting';
import { ListCard } from './ListCard';
import { ListRow, OptionRow, SwitchRow } from './ListRow';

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

it('shows the texts and the selection of each row, and ignores taps on disabled rows', async () => {
  jest.useFakeTimers();
  const tappedRows: string[] = [];
  renderScreen(() => (
    <ListCard heading="WATCH">
      <ListRow title="Name" subtitle="On the display" value="Kesto" onPress={() => tappedRows.push('Name')} />
      <ListRow title="Update" disabled onPress={() => tappedRows.push('Update')} />
      {['Left', 'Right'].map((side) => (
        <OptionRow
          key={side}
          title={side}
          isSelected={side === 'Right'}
          disabled={side === 'Right'}
          onPress={() => tappedRows.push(side)}
        />
      ))}
      <SwitchRow title="Sound" isOn onChange={() => tappedRows.push('Sound')} disabled />
    </ListCard>
  ));
  expect(getScreenText()).toBe('WATCH | Name | On the display | Kesto | Update | Left | Right | Sound | on');
  expect(findElement('Right').closest('[aria-checked=true]')).not.toBeNull();
  expect(findElement('Left').closest('[aria-checked=true]')).toBeNull();
  await tap('Name', 'Update', 'Left', 'Right', 'Sound');
  expect(tappedRows).toEqual(['Name', 'Left']);
});
