/*
 * Checks how the phone's description is built from mocked system values. One test reads the
 * languages twice from the same object, and the other compares both operating systems.
 */
import { getLocales, type Locale } from 'expo-localization';
import * as ReactNative from 'react-native';
import { getSystemPhone } from './systemPhone';

jest.mock('expo-localization');

it('returns the current languages, which can change while the app is running', () => {
  const phone = getSystemPhone();
  for (const languageTag of ['de-DE', 'fr-FR']) {
    const locale = { languageTag, languageCode: languageTag.slice(0, 2) } as Locale;
    jest.mocked(getLocales).mockReturnValue([locale]);
    expect(phone.locales).toMatchObject([{ languageTag }]);
  }
});

it.each(['android', 'ios'] as const)('describes a phone with %s', (os) => {
  const { Appearance, Platform } = ReactNative;
  jest.replaceProperty(Platform, 'OS', os);
  // iOS has a version string and Android a number. Both have to become whole numbers, so "18.2" is
  // expected as 18.
  jest.spyOn(Platform, 'Version', 'get').mockReturnValue(os === 'ios' ? '18.2' : 34);
  jest.spyOn(Appearance, 'getColorScheme').mockReturnValue('dark');
  // "iw" is the old code for Hebrew, which is expected as "he". The two regions differ to show
  // that the language's own region, "IL", is preferred to "DE".
  const locale = { languageTag: 'iw-IL', languageCode: 'iw', languageRegionCode: 'IL', regionCode: 'DE' };
  jest.mocked(getLocales).mockReturnValue([locale as Locale]);
  const phone = getSystemPhone();
  expect(phone).toMatchObject({ os, osVersion: os === 'ios' ? 18 : 34 });
  expect(phone.getColorScheme()).toBe('dark');
  expect(phone.locales).toEqual([{ languageTag: 'iw-IL', languageCode: 'he', countryCode: 'IL' }]);
});
