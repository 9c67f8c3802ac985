import * as lookup from './lookup';
import { LanguageRegisters } from './registers';

jest.mock('./registers', () => ({
  LanguageRegisters: {
    default: { hello: 'Hello', pair: '%{s1} and %{s2}', twice: '{0} {0} {1}' },
    de: { hello: 'Hallo', pair: '%{s1} und %{s2}', twice: '{0} {0} {1}' },
  },
}));

const { InitLanguage, translateIfKey } = lookup;
/** The texts above have keys that the app's own tables lack. */
const { StringsFormat, StringsWithParams } = lookup as unknown as Record<
  string,
  (...args: unknown[]) => string
>;

beforeEach(() => InitLanguage('en'));

it('speaks the language that was chosen last, and English where there is no table', () => {
  const texts = ['de', 'sv', 'toString'].map((id) => {
    InitLanguage(id);
    return translateIfKey('hello');
  });
  expect(texts).toEqual(['Hallo', 'Hello', 'Hello']);
  expect(LanguageRegisters).toHaveProperty('de');
});

it('shows the key of a missing text', () => {
  expect(translateIfKey('constructor')).toBe('constructor');
});

it('fills placeholders by number, each once, and by name', () => {
  expect(StringsFormat?.('twice', '$&', 2, 3)).toBe('$& {0} 2');
  expect(StringsWithParams?.('pair', { s1: 'a' })).toBe('a and ');
  expect(StringsWithParams?.('pair')).toBe('%{s1} and %{s2}');
});
