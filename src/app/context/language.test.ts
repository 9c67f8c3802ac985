import { phone } from '../../platform/phone';
import { getSystemLanguageId } from './language';

it.each([
  ['zh-TW', 'zh', 'TW', 'zh-HK'],
  ['zh-MO', 'zh', 'MO', 'zh-HK'],
  ['zh-Hant', 'zh', '', 'zh-HK'],
  ['zh-SG', 'zh', 'SG', 'zh-CN'],
  ['zh', 'zh', '', 'zh-CN'],
  ['pt-BR', 'pt', 'BR', 'pt'],
  ['sv-SE', 'sv', 'SE', 'sv'],
])('takes the language of a %s phone', (languageTag, languageCode, countryCode, languageId) => {
  jest.replaceProperty(phone, 'locales', [{ languageTag, languageCode, countryCode }]);
  expect(getSystemLanguageId()).toBe(languageId);
});

it('has no language where the phone tells none', () => {
  jest.replaceProperty(phone, 'locales', []);
  expect(getSystemLanguageId()).toBe('');
});
