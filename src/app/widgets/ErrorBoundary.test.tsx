/*
 * Checks both ways in which errors are reported. One thrown outside rendering is handled after
 * `reportUncaughtErrors` was called and leaves the screen alone, while one thrown during rendering
 * makes `ErrorBoundary` show a message instead of the screen. A spy replaces the native report
 * call.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { Pressable } from 'react-native';
import { reportUncaughtErrors } from '../../platform/errorReports';
import { Iot } from '../../platform/native/Iot';
import { ErrorBoundary } from './ErrorBoundary';
import { Text } from './Text';

const reportSpy = jest.fn();

function TestScreen() {
  const [isBroken, setBroken] = useState(false);
  // The tap only sets state, and the error is thrown by the next render. React's error boundaries
  // don't catch errors from event handlers.
  if (isBroken) throw new TypeError('cannot draw');
  return (
    <>
      <Pressable onPress={() => setBroken(true)}>
        <Text>break</Text>
      </Pressable>
      <Text>still here</Text>
    </>
  );
}

beforeEach(() => {
  jest.spyOn(console, 'error').mockImplementation();
  jest.spyOn(Iot.devicesManager, 'reportJsError').mockImplementation(reportSpy);
});

it('reports an error outside rendering once, even if the report fails, and keeps the screen', async () => {
  // The failed report must not count as another uncaught error, which would be reported in turn.
  // That's why exactly one call is expected below.
  reportSpy.mockRejectedValue(new Error('no reporter'));
  reportUncaughtErrors();
  render(<TestScreen />, { wrapper: ErrorBoundary });
  const error = new Error('tap failed');
  await act(async () => window.dispatchEvent(new ErrorEvent('error', { error })));
  expect(reportSpy.mock.calls).toEqual([['', 'tap failed', error.stack]]);
  expect(screen.getByText('still here')).toBeTruthy();
});

it("shows a message if the app can't be rendered", () => {
  render(<TestScreen />, { wrapper: ErrorBoundary });
  fireEvent.click(screen.getByText('break'));
  expect(screen.getByText('Something went wrong.')).toBeTruthy();
  expect(screen.queryByText('still here')).toBeNull();
  expect(reportSpy).toHaveBeenLastCalledWith('TypeError', 'cannot draw', expect.stringContaining('Screen'));
});
