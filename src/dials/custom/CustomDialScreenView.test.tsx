/*
 * Checks in the rendered editor that the recent colours outlive both the colour picker and the tab
 * that contains it.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { renderScreen } from '../../app/navigation/screenTesting';
import { createWatchFaces, FIRST_MODEL_WATCH } from '../testing';
import { CustomDialScreenView } from './CustomDialScreenView';

it('still shows the recent colours after the colour picker was closed and another tab was opened', async () => {
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: '[1, "0"]' });
  await act(async () => void renderScreen(CustomDialScreenView, { watchFaces }));
  const openColorPicker = () => {
    fireEvent.click(screen.getByRole('tab', { name: 'style' }));
    fireEvent.click(screen.getAllByRole('radio')[0] as HTMLElement);
  };
  openColorPicker();
  fireEvent.click(screen.getByRole('button', { name: 'Add' }));
  fireEvent.pointerDown(screen.getByTestId('backdrop'));
  // Makes sure that the picker has really closed, as the test would prove nothing otherwise.
  expect(screen.queryByRole('button', { name: 'Add' })).toBeNull();
  fireEvent.click(screen.getByRole('tab', { name: 'Background' }));
  openColorPicker();
  // Red is checked twice, once as the selected colour of the design and once in the list of recent
  // colours.
  expect(screen.getAllByRole('radio', { name: '#ff0000', checked: true })).toHaveLength(2);
});
