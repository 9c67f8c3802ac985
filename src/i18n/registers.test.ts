import { loadLanguage } from './registers';

it('asks once for a table that cannot be had', async () => {
  // Tests can load no file while they run.
  const request = loadLanguage('de');
  await request;
  expect(loadLanguage('de')).toBe(request);
});
