/*
 * Renders a screen whose header holds two icon buttons and a text button, then checks the visible
 * text and the effect of each tap.
 */
import { HeaderButton, HeaderTextButton } from './ScreenHeader';
import { getScreenText, renderScreen, tap } from './screenTesting';

it('shows the title and the buttons of a screen, and ignores taps on a disabled button', async () => {
  jest.useFakeTimers();
  const tappedButtons: string[] = [];
  const createButton = (label: string, disabled?: boolean) => (
    <HeaderButton
      image={{ uri: '' }}
      label={label}
      disabled={disabled}
      onPress={() => tappedButtons.push(label)}
    />
  );
  const navigationOptions = () => ({
    title: 'CONTACTS',
    right: (
      <>
        {createButton('Add')}
        {createButton('Delete', true)}
        <HeaderTextButton text="SAVE" onPress={() => tappedButtons.push('SAVE')} />
      </>
    ),
  });
  const navigation = renderScreen(Object.assign(() => null, { navigationOptions }));
  // The icon buttons are missing here because their labels are only accessibility labels, not
  // rendered text.
  expect(getScreenText()).toBe('CONTACTS | SAVE');
  await tap('Add', 'Delete', 'SAVE');
  expect(tappedButtons).toEqual(['Add', 'SAVE']);
  // The options set no `left`, so the header adds its own back button. Without a `back` param, it
  // pops the screen.
  await tap('BACK');
  expect(navigation.pop).toHaveBeenCalledTimes(1);
});
