/*
 * Checks the path from the phone's locales to the texts on a screen: first the choice of the
 * language ID, then LanguageProvider, which picks the language when it is mounted and applies it
 * to the texts.
 */
import { render } from '@testing-library/react';
import { setLanguage } from '../../i18n/testing/setLanguage';
import { phone } from '../../platform/phone';
import { getSystemLanguageId, LanguageProvider, useLanguage } from './language';

// Regions are dropped for languages other than Chinese. "sv" is returned although the app has no
// Swedish texts, so an ID doesn't imply a translation.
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

it.each([
  [['ca', 'es', 'de'], 'es'],
  [['ca', 'en', 'es'], 'en'],
  [['ca', 'nl'], 'ca'],
])("selects a language that the app has from the phone's list %p", (languageCodes, languageId) => {
  const locales = languageCodes.map((code) => ({ languageTag: code, languageCode: code, countryCode: '' }));
  jest.replaceProperty(phone, 'locales', locales);
  expect(getSystemLanguageId()).toBe(languageId);
});

/**
 * Shows the ID beside a text, because the two can differ: an untranslated language keeps its ID
 * while its texts are English.
 */
function TestScreen() {
  const { languageId, strings } = useLanguage();
  return `${languageId}: ${strings('cancel')}`;
}

it("uses the phone's current language each time the app's window is opened", () => {
  // The texts are read right after rendering, so German and French must be loaded by then.
  // LanguageProvider would suspend otherwise.
  for (const languageId of ['de', 'fr', 'en']) setLanguage(languageId);
  const shownTexts = ['de', 'fr', 'sv'].map((languageCode) => {
    jest.replaceProperty(phone, 'locales', [{ languageTag: languageCode, languageCode, countryCode: '' }]);
    const app = render(<TestScreen />, { wrapper: LanguageProvider });
    const text = document.body.textContent;
    // The provider keeps its language ID in state, so a new locale counts only after a new mount.
    // Unmounting also clears the text from the body for the next round.
    app.unmount();
    return text;
  });
  // The app doesn't have Swedish.
  expect(shownTexts).toEqual(['de: ABBRECHEN', 'fr: ANNULER', 'sv: CANCEL']);
});
