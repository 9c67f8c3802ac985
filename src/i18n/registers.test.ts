/*
 * Tests that a failed load isn't repeated, and that the loaders in the source match the files in
 * the tables folder.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { loadLanguage } from './registers';

it("tries only once to load a translation that can't be loaded", async () => {
  // Dynamic imports fail in tests.
  const request = loadLanguage('de');
  await request;
  // `toBe` compares the promise itself, so a second import would fail the test.
  expect(loadLanguage('de')).toBe(request);
});

it('imports the texts of each language from its own file', () => {
  // Check the source, because dynamic imports fail in tests.
  const source = readFileSync(join(__dirname, 'registers.ts'), 'utf8');
  const imports = [...source.matchAll(/^ {2}'?([\w-]+)'?: \(\) => import\('\.\/tables\/([\w-]+)'\)/gm)];
  const languageIds = readdirSync(join(__dirname, 'tables')).map((file) => file.replace('.ts', ''));
  // The order counts too: the loaders must be listed in the order in which the folder is read.
  expect(imports.map(([, languageId, file]) => [languageId, file])).toEqual(
    languageIds.map((languageId) => [languageId, languageId]),
  );
});
