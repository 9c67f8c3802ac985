import {
  _onCapitalizeWords,
  _onMillennialsChangeNumber,
  _onNumberWithCommas,
  capitalizeFirstLetter,
  toListTitle,
} from './texts';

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
