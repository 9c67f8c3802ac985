/*
 * Runs the layout check in German and Russian on a 360 pixel wide Android screen, and expects no
 * findings.
 */
import { checkTexts } from '../tools/textLayout/checkTexts';

it('shows all German and Russian texts in full on a narrow phone', async () => {
  const findings = await checkTexts({
    browserPath: process.env.JOURNEY_BROWSER as string,
    variants: ['de', 'ru'].map((language) => ({ language, os: 'android', width: 360, isDark: false })),
    pageCount: 4,
  });
  expect(findings).toEqual([]);
}, 300_000);
