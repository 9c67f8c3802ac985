/*
 * Checks how `getSystemLanguageId` turns the phone's list of locales into a language ID. Each case
 * replaces `phone.locales` before the call.
 */
import { phone } from '../../platform/phone';
import { getSystemLanguageId } from './language';

// For Chinese, a script in the tag outranks the country: "zh-Hans-HK" gives "zh-CN" although
// "zh-HK" exists. Without a script, TW and MO lead to "zh-HK".
it.each([
  ['zh-TW', 'zh', 'TW', 'zh-HK'],
  ['zh-MO', 'zh', 'MO', 'zh-HK'],
  ['zh-Hant', 'zh', '', 'zh-HK'],
  ['zh-SG', 'zh', 'SG', 'zh-CN'],
  ['zh', 'zh', '', 'zh-CN'],
  ['zh-Hans-HK', 'zh', 'HK', 'zh-CN'],
  ['zh-Hant-CN', 'zh', 'CN', 'zh-HK'],
  ['pt-BR', 'pt', 'BR', 'pt'],
  ['sv-SE', 'sv', 'SE', 'sv'],
])(
  'selects the language of a phone with the locale %s',
  (languageTag, languageCode, countryCode, languageId) => {
    jest.replaceProperty(phone, 'locales', [{ languageTag, languageCode, countryCode }]);
    expect(getSystemLanguageId()).toBe(languageId);
  },
);

it('returns no language if the phone reports none', () => {
  jest.replaceProperty(phone, 'locales', []);
  expect(getSystemLanguageId()).toBe('');
});

// The first available language wins, so "es" comes before "de". If none is available, the first
// code is returned.
it.each([
  [['ca', 'es', 'de'], 'es'],
  [['ca', 'en', 'es'], 'en'],
  [['ca', 'nl'], 'ca'],
])("selects a language that the app has from the phone's list %p", (languageCodes, languageId) => {
  const locales = languageCodes.map((code) => ({ languageTag: code, languageCode: code, countryCode: '' }));
  jest.replaceProperty(phone, 'locales', locales);
  expect(getSystemLanguageId()).toBe(languageId);
});
