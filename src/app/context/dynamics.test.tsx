import { act, render } from '@testing-library/react';
import { pressControl } from '../../device/testing';
import { appEvents } from '../../platform/events';
import { Text } from '../widgets/Text';
import { DynamicsProvider, useDynamicsContext } from './dynamics';

function TestScreen() {
  const { language, theme } = useDynamicsContext();
  return <Text>{`${language.strings('cancel')} ${theme.themeId} ${theme.theme.statusBarTheme}`}</Text>;
}

it('renders the screens in the theme that the user has selected, or in that of the phone', async () => {
  render(<TestScreen />, { wrapper: DynamicsProvider });
  const getTextAfter = async (action: () => void) => {
    await act(async () => action());
    return document.body.textContent;
  };
  expect(await getTextAfter(() => {})).toBe('CANCEL light dark-content');
  expect(await getTextAfter(() => appEvents.emit('ChangeTheme', { theme: 'dark' }))).toBe(
    'CANCEL dark light-content',
  );
  expect(await getTextAfter(() => appEvents.emit('ChangeTheme', { theme: 'custom' }))).toBe(
    'CANCEL light dark-content',
  );
  expect(await getTextAfter(() => pressControl('Phone', 'Colour scheme', 'dark'))).toBe(
    'CANCEL dark light-content',
  );
});
