import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useScreenProps } from '../../app/navigation/screenProps';
import { createTestNavigation } from '../../app/navigation/testing';
import { OverlayHost } from '../../app/widgets/overlay/OverlayHost';
import { createWatchFaces, FIRST_MODEL_WATCH } from '../testing';
import type { CustomDialParams } from './CustomDialScreen';
import { CustomDialScreenView } from './CustomDialScreenView';

const navigation = createTestNavigation<CustomDialParams>();

function TestScreen() {
  return (
    <SafeAreaInsetsContext value={{ top: 24, bottom: 0, left: 0, right: 0 }}>
      <CustomDialScreenView navigation={navigation} screenProps={useScreenProps()} />
      <OverlayHost />
    </SafeAreaInsetsContext>
  );
}

it('still shows the recent colours after the colour picker was closed and another tab was opened', async () => {
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: '[1, "0"]' });
  navigation.setParams({ watchFaces });
  await act(async () => render(<TestScreen />));
  const openColorPicker = () => {
    fireEvent.click(screen.getByRole('tab', { name: 'style' }));
    fireEvent.click(screen.getAllByRole('radio')[0] as HTMLElement);
  };
  openColorPicker();
  fireEvent.click(screen.getByRole('button', { name: 'Add' }));
  fireEvent.pointerDown(screen.getByTestId('backdrop'));
  expect(screen.queryByRole('button', { name: 'Add' })).toBeNull();
  fireEvent.click(screen.getByRole('tab', { name: 'Background' }));
  openColorPicker();
  expect(screen.getAllByRole('radio', { name: '#ff0000', checked: true })).toHaveLength(2);
});
