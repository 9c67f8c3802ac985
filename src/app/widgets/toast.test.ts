import { isValidElement } from 'react';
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
  jest.useRealTimers();
});

test('replaces the previous toast, and shows the new one for its own duration', () => {
  toastShort('first');
  jest.advanceTimersByTime(1500);
  toastLong('second');
  expect(getShownToasts()).toEqual([expect.objectContaining({ text: 'second' })]);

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
  toastShort(text);
  jest.advanceTimersByTime(5500);
  expect(getShownToasts()).toHaveLength(1);
  jest.advanceTimersByTime(2000);
  expect(getShownToasts()).toEqual([]);
});

test.each([
  ['while the app is in the background', 0],
  ['just before the user leaves the app', 1500],
])('a toast that is shown %s can be read after the return', (_, msBeforeLeaving) => {
  if (msBeforeLeaving === 0) setAppState('background');
  toastShort('text');
  jest.advanceTimersByTime(msBeforeLeaving);
  setAppState('background');
  jest.advanceTimersByTime(60_000);
  const [previousEntry] = overlays.getState().entries;
  setAppState('active');
  jest.advanceTimersByTime(1500);
  expect(getShownToasts()).toHaveLength(1);
  // The previous toast has already faded out.
  expect(overlays.getState().entries).not.toContain(previousEntry);
  jest.advanceTimersByTime(1000);
  expect(getShownToasts()).toEqual([]);
});

test('does not show a toast again after a permission prompt on an iPhone', () => {
  toastShort('text');
  const { entries } = overlays.getState();
  setAppState('inactive');
  setAppState('active');
  expect(overlays.getState().entries).toBe(entries);
});

test('replaces the default container style completely', () => {
  toastShort('text', { containerStyle: { backgroundColor: 'red' } });
  expect(getShownToasts()).toEqual([expect.objectContaining({ containerStyle: { backgroundColor: 'red' } })]);
});
