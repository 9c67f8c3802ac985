/**
 * Tests the variant for phones, loaded with its extension because `joinSmallKana.web.ts` returns
 * texts unchanged.
 */
const { joinSmallKana } = jest.requireActual<typeof import('./joinSmallKana')>('./joinSmallKana.ts');

it('prevents phones from starting a line with a small kana', () => {
  expect(joinSmallKana('5 キロカロリー')).toBe('5 キロカロリ\uFEFFー');
  expect(joinSmallKana('キャッシュ')).toBe('キ\uFEFFャ\uFEFFッシ\uFEFFュ');
});
