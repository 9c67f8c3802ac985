/*
 * Checks how far down a message may reach on a phone, depending on the keyboard's position and on
 * whether a field has the focus. The limit is the `maxHeight` of the frame around the message.
 */
import { render, screen } from '@testing-library/react';
import { Keyboard } from 'react-native';
import { ToastView } from './ToastView';

/**
 * Jest moves the mocks above this line, and their factories may use outside variables only if the
 * names start with "mock". The arrow function below reads this one only when it's called.
 */
const mockGetFocusedField = jest.fn();
jest.mock('./isBrowser', () => ({ isBrowser: false }));
jest.mock('./TextInput', () => ({ getFocusedField: () => mockGetFocusedField() }));

it.each([
  ['above the keyboard', { keyboardTop: 500, focusedField: {} }, '500px'],
  ['at the lower edge while the keyboard is closing', { keyboardTop: 500, focusedField: null }, ''],
  ['at the lower edge if the phone reports no position', { keyboardTop: 0, focusedField: {} }, ''],
])('shows a message %s', (_, { keyboardTop, focusedField }, maxHeight) => {
  // React Native for browsers doesn't have this function.
  Object.assign(Keyboard, { metrics: () => ({ screenY: keyboardTop }) });
  // Has to come before `render`, because ToastView reads the keyboard's position only once, when
  // it's mounted.
  mockGetFocusedField.mockReturnValue(focusedField);
  const styles = { containerStyle: {}, textStyle: {} };
  render(<ToastView text="Saved" duration={2000} hideOnPress={false} onHide={() => {}} {...styles} />);
  const frame = screen.getByText('Saved').closest('[aria-live]')?.parentElement as HTMLElement;
  expect(getComputedStyle(frame).maxHeight).toBe(maxHeight);
});
