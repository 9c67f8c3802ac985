import { act, render, screen } from '@testing-library/react';
import { useEffect } from 'react';
import { Text } from '../app/widgets/Text';
import { AppLoader } from './AppLoader';

/** Calls `onShown` itself, because images never load in tests. */
const mockSplash = ({ onShown, hasLoadingFailed }: { onShown: () => unknown; hasLoadingFailed: boolean }) => {
  useEffect(() => void onShown(), [onShown]);
  return hasLoadingFailed ? 'could not be loaded' : 'splash';
};
jest.mock('./Splash', () => ({ Splash: (props: Parameters<typeof mockSplash>[0]) => mockSplash(props) }));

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
  expect(screen.getByText('splash')).toBeTruthy();
  await act(() => jest.advanceTimersByTimeAsync(10_000));
  expect(screen.getByText(text)).toBeTruthy();
  expect(load).toHaveBeenCalledTimes(expectedCalls);
});
