/*
 * Checks the loading indicator and its delayed error message, using fake timers.
 */
import { cleanup } from '@testing-library/react';
import { advanceTime, getScreenText, renderScreen } from '../navigation/screenTesting';
import { PageLoading } from './PageLoading';

test('shows a message after a long wait, unless the page has loaded', async () => {
  jest.useFakeTimers();
  renderScreen(PageLoading);
  expect(getScreenText()).toBe('(loading)');
  // Unmounting must cancel the timer, or the message would appear on the empty screen below.
  cleanup();
  renderScreen(() => null);
  await advanceTime(15_000);
  expect(getScreenText()).toBe('');

  cleanup();
  renderScreen(PageLoading);
  await advanceTime(15_000);
  expect(getScreenText()).toBe('(loading) | Network error');
});
