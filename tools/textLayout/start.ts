import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { buildApp } from '../buildApp';
import { findOrUnpackChromium } from '../chromium';
import { clockOffsetMs, moveClock } from '../testClock';
import { checkTexts } from './checkTexts';
import { describeFinding, summarizeFindings } from './report';
import { languageIds } from './translations';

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

async function main(): Promise<void> {
  moveClock(clockOffsetMs);
  buildApp();
  const variants = languages.flatMap((language) =>
    values.phone.flatMap((os) =>
      values.width.map((width) => ({
        language,
        os: os as 'android' | 'ios',
        width: Number(width),
        isDark: values.theme === 'dark',
      })),
    ),
  );
  const { screenshots } = values;
  if (screenshots) mkdirSync(screenshots, { recursive: true });
  let number = 0;
  const findings = await checkTexts({
    browserPath: await findOrUnpackChromium(),
    variants,
    pageCount: Number(values.pages),
    onFinding: async (finding, page) => {
      number++;
      console.log(`${number} ${describeFinding(finding)}`);
      if (screenshots)
        await page.screenshot({
          path: join(
            screenshots,
            `${number} ${finding.language} ${finding.screen} ${finding.control ?? ''}.png`,
          ),
        });
    },
  });
  console.log(`\n${findings.length} texts don't fit. By translation:`);
  for (const line of summarizeFindings(findings)) console.log(line);
  process.exitCode = findings.length > 0 ? 1 : 0;
}

main().catch((error) => {
  console.error(error);
  process.exit(2);
});
