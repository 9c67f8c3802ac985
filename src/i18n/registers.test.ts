import { loadLanguage } from './registers';

it("tries only once to load a translation that can't be loaded", async () => {
  // Dynamic imports fail in tests.
  const request = loadLanguage('de');
  await request;
  expect(loadLanguage('de')).toBe(request);
});
