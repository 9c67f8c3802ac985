/*
 * Checks how long toasts stay and when they are replaced or suppressed, by reading the overlay
 * store instead of rendering anything. The tests share the toast module's current toast and the
 * app state, so both are reset after each test. Fake timers move the time forward, which lets the
 * checks sit just before and after a toast's end.
 */
import { isValidElement } from 'react';
import { getCurrentSession } from '../../cloud/UserSession';
import { showToast } from '../../platform/showToast';
import { setAppState } from '../../platform/testing';
import { overlays } from './overlay/overlays';
import { toastHidden, toastLong, toastShort } from './toast';

function getShownToasts(): object[] {
  return overlays
    .getState()
    .entries.flatMap(({ content }) => (isValidElement<object>(content) ? [content.props] : []));
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  setAppState('active');
  toastHidden();
});

test('replaces the previous toast, and shows the new one for its own duration', () => {
  toastShort('first');
  jest.advanceTimersByTime(1500);
  toastLong('second');
  expect(getShownToasts()).toEqual([expect.objectContaining({ text: 'second' })]);

  // At 3000 ms the first toast's timer has already fired, at 2000 ms. It may close only its own
  // overlay, so the second toast stays until 1500 + 3500 = 5000 ms.
  jest.advanceTimersByTime(1500);
  expect(getShownToasts()).toHaveLength(1);
  jest.advanceTimersByTime(2500);
  expect(getShownToasts()).toEqual([]);
});

test.each([
  [
    'a long text',
    'The password must contain at least one uppercase letter, one lowercase letter and one number',
  ],
  ['a text in Chinese characters', '密码必须至少包含一个大写字母一个小写字母和一个数字且不得少于八位'],
])('shows %s long enough to be read', (_, text) => {
  // The 92 letters give 1000 + 55 * 92 = 6060 ms. The 32 Chinese characters count three times
  // each: 1000 + 55 * 96 = 6280 ms. Both end between the checks at 5500 and 7500 ms.
  toastShort(text);
  jest.advanceTimersByTime(5500);
  expect(getShownToasts()).toHaveLength(1);
  jest.advanceTimersByTime(2000);
  expect(getShownToasts()).toEqual([]);
});

test('shows a toast that was created in the background for its full duration after the return', async () => {
  setAppState('background');
  toastShort('text');
  jest.advanceTimersByTime(60_000);
  setAppState('active');
  // The duration starts in a promise callback, which needs the async variant to run before the
  // time advances.
  await jest.advanceTimersByTimeAsync(1500);
  expect(getShownToasts()).toHaveLength(1);
  jest.advanceTimersByTime(1000);
  expect(getShownToasts()).toEqual([]);
});

test('does not show a toast again that was created before the user left the app', () => {
  toastShort('text');
  setAppState('background');
  jest.advanceTimersByTime(60_000);
  setAppState('active');
  expect(getShownToasts()).toEqual([]);
});

test('does not show a toast again after a permission prompt on an iPhone', () => {
  toastShort('text');
  const { entries } = overlays.getState();
  setAppState('inactive');
  setAppState('active');
  // Compares the array itself, not its content, so even closing and reopening an equal toast would
  // fail.
  expect(overlays.getState().entries).toBe(entries);
});

test('shows the toast of code without a screen, unless its user has logged out', () => {
  const getTexts = () => getShownToasts().map((props) => ('text' in props ? props.text : ''));
  showToast('Saved');
  expect(getTexts()).toEqual(['Saved']);
  toastHidden();
  jest.spyOn(getCurrentSession(), 'hasEnded', 'get').mockReturnValue(true);
  showToast('Saved');
  expect(getTexts()).toEqual([]);
});

test('replaces the default container style completely', () => {
  toastShort('text', { containerStyle: { backgroundColor: 'red' } });
  // The nested style is compared in full, so a default width or margin left in it would fail.
  expect(getShownToasts()).toEqual([expect.objectContaining({ containerStyle: { backgroundColor: 'red' } })]);
});
