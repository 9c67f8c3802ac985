/*
 * Checks the email mask, the version comparison and the tap counter with tables of inputs and
 * results.
 */
import { _onSettingEmail } from '../person/maskEmail';
import { QuickTapCounter } from './QuickTapCounter';
import { _onCompareVersion } from './storeVersion';

it.each([
  ['ada.lovelace@example.com', 'ada*********@example.com'],
  ['ada@example.com', 'ada@example.com'],
  ['ada', ''],
  ['@example.com', ''],
])('masks the email address %s as "%s"', (email, masked) => {
  expect(_onSettingEmail(email)).toBe(masked);
});

it.each([
  ['2.2.16', '2.2.15', true],
  ['2.3', '2.2.15', true],
  ['2.2.15.1', '2.2.15', true],
  ['2.2.15', '2.2.15', false],
  ['2.2.9', '2.2.15', false],
  ['2.2.15', '2.3.0', false],
  ['2.0.1', '3.0', false],
])(
  'compares version %s in the store with the installed version %s (newer: %s)',
  (storeVersion, installedVersion, isNewer) => {
    expect(_onCompareVersion(storeVersion, installedVersion)).toBe(isNewer);
  },
);

it.each([
  ['recognizes ten quick taps', 999, true],
  ['ignores ten slow taps', 1001, false],
])('%s', (_, pauseMs, isRecognized) => {
  const tapCounter = new QuickTapCounter();
  // Pauses of 999 ms let the count reach ten at index 9; after 1001 ms, each tap starts again at
  // one.
  const results = Array.from({ length: 10 }, (_each, index) => tapCounter.addTap(5000 + index * pauseMs));
  expect(results.lastIndexOf(true)).toBe(isRecognized ? 9 : -1);
});
