import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { buildApp } from '../buildApp';
import { findOrUnpackChromium } from '../chromium';
import { clockOffsetMs, moveClock } from '../testClock';
import { checkTexts, type Finding } from './checkTexts';
import { describeFinding, summarizeFindings } from './report';
import { languageIds } from './translations';

/**
 * Finds texts that are cut off, broken inside a word, too wide, or too small. Opens all screens with the data of the
 * demo account.
 *
 * `npx tsx tools/textLayout/start.ts` checks all languages on phones of both types, with two widths. To check less, add
 * languages and options: `de ru --width 360 --phone ios --theme dark`. `--screenshots FOLDER` saves an image for each
 * text that was found, and `--pages 4` opens fewer pages at the same time. `exceptions.ts` lists what isn't
 * reported.
 */
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    width: { type: 'string', multiple: true, default: ['390', '360'] },
    phone: { type: 'string', multiple: true, default: ['android', 'ios'] },
    theme: { type: 'string', default: 'light' },
    screenshots: { type: 'string' },
    pages: { type: 'string', default: '6' },
  },
});

const languages = positionals.length > 0 ? positionals : languageIds;
const systems = (['android', 'ios'] as const).filter((os) => values.phone.includes(os));

/** Scrolls to the text, if possible, and saves an image of the screen. */
async function takeScreenshot(page: Page, { text }: Finding, path: string): Promise<void> {
  const element = page.getByText(text, { exact: true }).filter({ visible: true }).last();
  await element.scrollIntoViewIfNeeded({ timeout: 500 }).catch(() => {});
  await page.screenshot({ path });
}

async function main(): Promise<void> {
  if (systems.length === 0) throw new Error('Use "--phone android" or "--phone ios".');
  moveClock(clockOffsetMs);
  buildApp();
  const variants = languages.flatMap((language) =>
    systems.flatMap((os) =>
      values.width.map((width) => ({
        language,
        os,
        width: Number(width),
        isDark: values.theme === 'dark',
      })),
    ),
  );
  const { screenshots } = values;
  if (screenshots) mkdirSync(screenshots, { recursive: true });
  let findingCount = 0;
  const findings = await checkTexts({
    browserPath: await findOrUnpackChromium(),
    variants,
    pageCount: Number(values.pages),
    onFinding: async (finding, page) => {
      const number = ++findingCount;
      console.log(`${number} ${describeFinding(finding)}`);
      if (screenshots) await takeScreenshot(page, finding, join(screenshots, `${number}.png`));
    },
  });
  console.log(`\n${findings.length} texts don't fit.\n\n${summarizeFindings(findings)}`);
  process.exitCode = findings.length > 0 ? 1 : 0;
}

main().catch((error) => {
  console.error(error);
  process.exit(2);
});
