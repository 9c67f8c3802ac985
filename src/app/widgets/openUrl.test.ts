/*
 * Checks that a repeated URL is opened once, while a different URL right after it still gets
 * through.
 */
import { Linking } from 'react-native';
import { openUrl } from './openUrl';

it('opens a web page once after a double tap', async () => {
  jest.useFakeTimers();
  jest.spyOn(Linking, 'canOpenURL').mockResolvedValue(true);
  const openPage = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  openUrl('https://example.com/account');
  openUrl('https://example.com/account');
  openUrl('https://example.com/contact');
  // `openURL` is called in a promise callback, which has to run before the check.
  await jest.advanceTimersByTimeAsync(0);
  expect(openPage.mock.calls).toEqual([['https://example.com/account'], ['https://example.com/contact']]);
});
