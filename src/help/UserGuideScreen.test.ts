/*
 * Opens the user guide for each of two watch models and checks the title and the path of the
 * embedded page, but not its host or query.
 */
import { getScreenText, renderScreen } from '../app/navigation/screenTesting';
import { OTHER_WATCH, WATCH } from '../device/testing';
import { UserGuideScreenView } from './UserGuideScreenView';

it.each([
  ['first', WATCH, 'product-help/watch-kesto'],
  ['second', OTHER_WATCH, 'pages/watch-kesto-2-user-guide'],
])('shows the user guide of the %s watch model', (_, { pid }, path) => {
  renderScreen(UserGuideScreenView, { pid });
  expect(getScreenText()).toContain('User guide');
  expect(new URL(document.querySelector('iframe')?.src ?? '').pathname).toBe(`/${path}`);
});
