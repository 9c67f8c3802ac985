import { describeSimulatedPhone } from './describeSimulatedPhone';

const describePhone = (query: string) =>
  describeSimulatedPhone(new URL(`http://phone/${query}`), ['de-AT', 'en']);

it('is an Android phone in the language of the browser', () => {
  expect(describePhone('')).toMatchObject({
    os: 'android',
    version: 34,
    window: { width: 390, height: 844 },
    locales: [{ languageCode: 'de', countryCode: 'AT' }, { languageCode: 'en' }],
    initialColorScheme: 'light',
  });
});

it('is the phone that the address asks for, in a language by its present code', () => {
  expect(describePhone('?phone=ios&locale=in-ID&dark=1&width=430&height=932')).toMatchObject({
    os: 'ios',
    statusBarHeight: undefined,
    window: { width: 430, height: 932 },
    locales: [{ languageCode: 'id', countryCode: 'ID', languageTag: 'in-ID' }],
    initialColorScheme: 'dark',
  });
});

it('has no language that can be told where the browser gives none that can be read', () => {
  expect(describePhone('?locale=en-US@posix').locales).toEqual([]);
});
