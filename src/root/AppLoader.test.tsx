import { act, render, screen } from '@testing-library/react';
import { Text } from '../app/widgets/Text';
import { AppLoader } from './AppLoader';

const App = () => <Text>the app</Text>;
const loadError = new Error('The file did not arrive');

it.each([
  ['the app', jest.fn().mockResolvedValue(App), 1],
  ['the app', jest.fn().mockRejectedValueOnce(loadError).mockResolvedValue(App), 2],
  ['could not be loaded', jest.fn().mockRejectedValue(loadError), 2],
])('shows "%s" after the splash screen', async (text, load, expectedCalls) => {
  jest.useFakeTimers();
  jest.spyOn(console, 'error').mockImplementation();
  render(<AppLoader loadApp={load} />);
  // Images never load in tests, so this fails if a browser waits for the logo.
  expect(load).toHaveBeenCalledTimes(1);
  expect(screen.queryByText(text, { exact: false })).toBeNull();
  await act(() => jest.advanceTimersByTimeAsync(10_000));
  expect(screen.getByText(text, { exact: false })).toBeTruthy();
  expect(load).toHaveBeenCalledTimes(expectedCalls);
});
