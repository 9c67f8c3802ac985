/*
 * Checks how a URL and the browser's languages turn into the description of a phone: the defaults,
 * the overrides in the query, and an unusable language tag.
 */
import { describeSimulatedPhone } from './describeSimulatedPhone';

const describePhone = (query: string) =>
  describeSimulatedPhone(new URL(`http://phone/${query}`), ['de-AT', 'en']);

it("defaults to an Android phone in the browser's language", () => {
  expect(describePhone('')).toMatchObject({
    os: 'android',
    osVersion: 34,
    window: { width: 390, height: 844 },
    locales: [{ languageCode: 'de', countryCode: 'AT' }, { languageCode: 'en' }],
    initialColorScheme: 'light',
  });
});

it('uses the phone and the language from the URL, and updates an old language code', () => {
  // Only the language code is modernised, from "in" to "id"; the tag stays as given.
  expect(describePhone('?phone=ios&locale=in-ID&dark=1&width=430&height=932')).toMatchObject({
    os: 'ios',
    statusBarHeight: undefined,
    window: { width: 430, height: 932 },
    locales: [{ languageCode: 'id', countryCode: 'ID', languageTag: 'in-ID' }],
    initialColorScheme: 'dark',
  });
});

it('reports no locale if the language tag is invalid', () => {
  // "@" isn't allowed in a language tag, so `Intl.Locale` throws and the entry is dropped.
  expect(describePhone('?locale=en-US@posix').locales).toEqual([]);
});
