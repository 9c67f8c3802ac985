/*
 * Checks when AppLoader calls loadApp and what it shows afterwards: in the foreground with a load
 * that works or fails, and in the background with the phone unlocked or locked. The mocked
 * loadRecordCipher plays the state of the lock for the real waitForUnlock.
 */
import { act, render, screen } from '@testing-library/react';
import { Text } from '../app/widgets/Text';
import { loadRecordCipher } from '../platform/storage/loadRecordCipher';
import { setAppState } from '../platform/testing';
import { AppLoader } from './AppLoader';

jest.mock('../platform/storage/loadRecordCipher', () => ({ loadRecordCipher: jest.fn() }));
// Use the function for phones. By default, tests use the one for browsers.
jest.mock('../platform/storage/waitForUnlock', () =>
  jest.requireActual('../platform/storage/waitForUnlock.ts'),
);

const App = () => <Text>the app</Text>;

// Each row pairs the expected text with a load function: one resolves with the component, the
// other rejects.
it.each([
  ['the app', jest.fn().mockResolvedValue(App)],
  ['could not be loaded', jest.fn().mockRejectedValue(new Error('The file did not arrive'))],
])('shows "%s" after the splash screen', async (text, load) => {
  jest.useFakeTimers();
  // AppLoader logs a failed load with console.error, which would clutter the output of the second
  // row.
  jest.spyOn(console, 'error').mockImplementation();
  render(<AppLoader loadApp={load} />);
  // Images never load in tests, so this fails if a browser waits for the logo.
  expect(load).toHaveBeenCalledTimes(1);
  // The promise of load hasn't been handled yet, so neither text may show. queryByText gives null
  // where getByText would throw.
  expect(screen.queryByText(text, { exact: false })).toBeNull();
  await act(() => jest.advanceTimersByTimeAsync(10_000));
  expect(screen.getByText(text, { exact: false })).toBeTruthy();
});

describe('if the app starts in the background', () => {
  // Both tests share this function. The second expects no calls, so the count of the first must be
  // gone by then.
  const load = jest.fn().mockResolvedValue(App);

  beforeEach(() => {
    jest.useFakeTimers();
    setAppState('background');
  });

  it('loads it at once if the phone has been unlocked since its restart', async () => {
    jest.mocked(loadRecordCipher).mockResolvedValue({} as never);
    render(<AppLoader loadApp={load} />);
    await act(() => jest.advanceTimersByTimeAsync(1000));
    expect(screen.getByText('the app')).toBeTruthy();
  });

  it('otherwise loads it when the user opens it, because it could not read the stored login before', async () => {
    jest.mocked(loadRecordCipher).mockRejectedValue(new Error('The phone is locked.'));
    render(<AppLoader loadApp={load} />);
    // A full minute shows that time alone doesn't start the load; only the change to active below
    // does.
    await act(() => jest.advanceTimersByTimeAsync(60_000));
    expect(load).not.toHaveBeenCalled();
    // The async act lets the promises of the wait and the load settle before the text is checked.
    await act(async () => setAppState('active'));
    expect(screen.getByText('the app')).toBeTruthy();
  });
});
