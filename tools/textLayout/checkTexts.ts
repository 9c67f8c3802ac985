import type { Page } from 'playwright-core';
import { AppBrowser, type PhoneType } from './AppBrowser';
import { AppPage } from './AppPage';
import { exceptions } from './exceptions';
import { findTranslationKeys, loadTexts } from './translations';
import { createVisits, type Visit } from './visits';

export interface Finding extends PhoneType {
  language: string;
  /** The route of the screen, and the control that was tapped there. */
  screen: string;
  text: string;
  problem: string;
  translationKeys: string[];
}

/** One language on one type of phone. */
interface Variant extends PhoneType {
  language: string;
}

interface CheckOptions {
  variants: readonly Variant[];
  /** How many pages are open at the same time. */
  pageCount: number;
  /** Called for each text that doesn't fit, and for each screen that couldn't be opened. */
  onFinding?: (finding: Finding, page: Page) => Promise<void> | void;
}

/** Opens all screens in each variant, and returns the texts that don't fit. */
export async function checkTexts({ variants, pageCount, onFinding }: CheckOptions): Promise<Finding[]> {
  const findings: Finding[] = [];
  // If there are fewer variants than pages, several pages share the screens of one variant.
  const partCount = Math.ceil(pageCount / variants.length);
  const systems = [...new Set(variants.map(({ os }) => os))];
  const browsers = new Map(
    await Promise.all(systems.map(async (os) => [os, await AppBrowser.open(os)] as const)),
  );

  const jobs = variants.flatMap((variant) =>
    Array.from({ length: partCount }, (_, part) => ({ variant, part })),
  );
  const runJobs = async () => {
    for (let job = jobs.shift(); job; job = jobs.shift()) {
      const { variant, part } = job;
      const browser = browsers.get(variant.os) as AppBrowser;
      const texts = await loadTexts(variant.language);
      const page = await browser.openPage(variant.language, variant);
      const app = new AppPage(page, texts);
      await app.waitForWatch();
      const visits = createVisits(await app.getScreenNames()).filter(
        (_, index) => index % partCount === part,
      );
      for (const visit of visits) {
        await checkScreen(app, visit, async (screen, text, problem) => {
          if (
            exceptions.some(
              (exception) => (exception.screen ?? screen) === screen && exception.text.test(text),
            )
          )
            return;
          const isKnown = (finding: Finding) =>
            finding.text === text &&
            finding.problem === problem &&
            finding.screen.split(' ')[0] === visit.name &&
            finding.language === variant.language &&
            finding.os === variant.os &&
            finding.width === variant.width;
          if (findings.some(isKnown)) return;
          const finding = {
            ...variant,
            screen,
            text,
            problem,
            translationKeys: findTranslationKeys(texts, text),
          };
          findings.push(finding);
          await onFinding?.(finding, page);
        });
      }
      await page.close();
    }
  };
  await Promise.all(Array.from({ length: pageCount }, runJobs));
  await Promise.all([...browsers.values()].map((browser) => browser.close()));
  return findings;
}

type AddProblem = (screen: string, text: string, problem: string) => Promise<void>;

async function checkScreen(
  app: AppPage,
  { name, open, taps = [] }: Visit,
  addProblem: AddProblem,
): Promise<void> {
  const addProblems = async (screen: string) => {
    for (const { text, problem } of await app.findProblems()) await addProblem(screen, text, problem);
  };
  await open(app);
  await addProblems(name);
  for (const key of taps) {
    const screen = `${name} > ${key}`;
    try {
      await app.tap(key);
      await addProblems(screen);
      if (await app.isDialogOpen()) await app.closeDialog();
    } catch (error) {
      await addProblem(screen, String(error).split('\n')[0] ?? '', 'not checked');
    }
  }
}
