/*
 * Checks how list rows react to taps and what they display. The switch test and the icon test
 * render rows directly, while the one in between puts a whole card on a screen and goes through
 * the screen helpers. Handlers only record calls and never change props, so each row keeps its
 * initial state throughout a test.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { defaultConfig } from '../context/config';
import { DynamicsContext } from '../context/dynamics';
import { defaultLanguage } from '../context/language';
import { currentTheme } from '../context/theme';
import {
  findElement,
  getScreenText,
  getSelectedOptions,
  renderScreen,
  tap,
} from '../navigation/screenTesting';
import type { ImageTheme } from '../theme/imageTheme';
import { ListCard } from './ListCard';
import { ListRow, OptionRow, SwitchRow } from './ListRow';

// The row and its switch both handle taps. With `isRowTappable`, the tap on the switch and the tap
// on the title give 2 calls; a third would mean that a tap on the switch also reached the row.
it.each([
  ['anywhere on the row', true, 2],
  ['only on the switch', false, 1],
])('reacts to taps %s, once for each tap', (_, isRowTappable, callCount) => {
  const onChange = jest.fn();
  render(<SwitchRow title="Camera" isOn={false} isRowTappable={isRowTappable} onChange={onChange} />);
  fireEvent.click(screen.getByRole('switch', { name: 'Camera' }));
  fireEvent.click(screen.getByText('Camera'));
  // `isOn` stays false here, so each call asks for true.
  expect(onChange.mock.calls).toEqual(Array.from({ length: callCount }, () => [true]));
});

it('shows the texts and the selection of each row, and ignores taps on disabled rows', async () => {
  jest.useFakeTimers();
  const tappedRows: string[] = [];
  // "Right" is both selected and disabled, so its selection must still be shown although taps on
  // it are ignored.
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
      <SwitchRow title="Sound" isOn disabled onChange={() => tappedRows.push('Sound')} />
      <SwitchRow title="Alarm" isOn={false} onChange={() => tappedRows.push('Alarm')} />
    </ListCard>
  ));
  expect(getScreenText()).toBe(
    'WATCH | Name | On the display | Kesto | Update | Left | Right | Sound | on | Alarm | off',
  );
  expect(getSelectedOptions()).toEqual(['Right']);
  // Titles are aligned to the right only in Arabic and Hebrew.
  expect(getComputedStyle(findElement('Name')).textAlign).not.toBe('right');
  await tap('Name', 'Update', 'Left', 'Right', 'Sound');
  // The knob of a switch that is on is on the right.
  const [knobOn, knobOff] = ['Sound', 'Alarm'].map((name) => {
    // Relies on the knob being the first child of the switch and positioned by `left`. Without a
    // numeric `left`, the result is NaN and the comparison below fails.
    const knob = screen.getByRole('switch', { name }).firstElementChild as Element;
    return Number.parseFloat(getComputedStyle(knob).left);
  });
  expect(knobOn).toBeGreaterThan(knobOff as number);
  // "Update", "Right" and "Sound" were tapped too, but are disabled.
  expect(tappedRows).toEqual(['Name', 'Left']);
});

it('shows a mark only next to the selected option', () => {
  // Round icons are enough, because options that exclude each other use them by default.
  const imageTheme = {
    flatListItemSelectedRoundIcon: { uri: 'mark' },
    flatListItemUnSelectedRoundIcon: { uri: 'empty' },
  } as unknown as ImageTheme;
  const theme = { ...currentTheme, theme: { ...currentTheme.theme, imageTheme } };
  render(
    <DynamicsContext value={{ language: defaultLanguage, config: defaultConfig, theme }}>
      <OptionRow title="Left" isSelected={false} onPress={() => {}} />
      <OptionRow title="Right" isSelected onPress={() => {}} />
    </DynamicsContext>,
  );
  const icons = [...document.querySelectorAll('img')].map((icon) => icon.getAttribute('src'));
  // In row order: "Left" isn't selected, "Right" is.
  expect(icons).toEqual(['empty', 'mark']);
});
