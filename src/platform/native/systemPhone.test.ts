import { getLocales, type Locale } from 'expo-localization';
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
