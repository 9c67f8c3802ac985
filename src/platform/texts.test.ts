/*
 * Checks the text helpers with two tables. The first pairs results with expected values, and the
 * second tests each name against the pattern for finished names and the one for names still being
 * typed.
 */
import {
  _onCapitalizeWords,
  _onMillennialsChangeNumber,
  _onNumberWithCommas,
  capitalizeFirstLetter,
  toListTitle,
  userNameInputRegex,
  userNameRegex,
} from './texts';

// The helpers run while the table is built, before any test starts. `toBe` also compares types, so
// the number 12345 must come back as a number.
it.each([
  [_onNumberWithCommas(1234567), '1,234,567'],
  [_onNumberWithCommas(999), '999'],
  [_onNumberWithCommas('-1234'), '-1,234'],
  [_onNumberWithCommas(1234.56789), '1,234.56789'],
  [_onMillennialsChangeNumber('12,345'), '12345'],
  [_onMillennialsChangeNumber(12345), 12345],
  [_onMillennialsChangeNumber(undefined), undefined],
  [capitalizeFirstLetter('24/7 HEART RATE'), '24/7 Heart rate'],
  [capitalizeFirstLetter('HEART RATE'), 'Heart rate'],
  [capitalizeFirstLetter(''), ''],
  [toListTitle('AUTO STRESS MONITORING', 'en'), 'Auto stress monitoring'],
  [toListTitle('AUTOMATISCHE STRESSMESSUNG', 'de'), 'Automatische Stressmessung'],
  [toListTitle('24/7 HERZFREQUENZÜBERWACHUNG', 'de'), '24/7 Herzfrequenzüberwachung'],
  [_onCapitalizeWords('log  in now'), 'Log  In Now'],
])('returns %p', (actual, expected) => expect(actual).toBe(expected));

// "Ada L." fails both patterns because of its space and full stop, and 21 letters are one too
// many.
it.each([
  ['Ada_9', true, true],
  ['安娜', true, true],
  // The user is still typing a Chinese name.
  ["an'na", false, true],
  ['ㄢㄋㄚˋ', false, true],
  ['Ada L.', false, false],
  ['a'.repeat(21), false, false],
])('decides whether "%s" is a valid name: %p, and while the user is typing: %p', (name, ...isValid) => {
  // The order of the patterns must match the two booleans in each row.
  expect([userNameRegex, userNameInputRegex].map((pattern) => pattern.test(name))).toEqual(isValid);
});
