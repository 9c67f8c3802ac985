/*
 * Tests how texts are found and filled in, using two small tables in place of the real ones. The
 * selected language is shared module state, so each test starts by selecting English again.
 */
import * as lookup from './lookup';
import { LanguageRegisters } from './registers';

jest.mock('./registers', () => ({
  LanguageRegisters: {
    default: { hello: 'Hello', pair: '%{s1} and %{s2}', twice: '{0} {0} {1}' },
    de: { hello: 'Hallo', pair: '%{s1} und %{s2}', twice: '{0} {0} {1}' },
  },
}));

const { InitLanguage, translateIfKey } = lookup;
/** These keys don't exist in the app's own tables. */
const { StringsFormat, StringsWithParams } = lookup as unknown as Record<
  string,
  (...args: unknown[]) => string
>;

beforeEach(() => InitLanguage('en'));

it('uses the language that was selected last, or English if it has no translation', () => {
  // 'toString' exists on every plain object, so a lookup that included inherited properties would
  // take it for a language.
  const texts = ['de', 'sv', 'toString'].map((id) => {
    InitLanguage(id);
    return translateIfKey('hello');
  });
  expect(texts).toEqual(['Hallo', 'Hello', 'Hello']);
  expect(LanguageRegisters).toHaveProperty('de');
});

it('shows the key if the text is missing', () => {
  expect(translateIfKey('constructor')).toBe('constructor');
});

it('replaces numbered placeholders once each, and named placeholders', () => {
  // '$&' has a special meaning in a replacement string, but must appear literally here. The second
  // '{0}' stays, '{1}' becomes 2, and 3 has no placeholder.
  expect(StringsFormat?.('twice', '$&', 2, 3)).toBe('$& {0} 2');
  expect(StringsWithParams?.('pair', { s1: 'a' })).toBe('a and ');
  expect(StringsWithParams?.('pair')).toBe('%{s1} and %{s2}');
});
