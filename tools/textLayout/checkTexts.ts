import type { Page } from 'playwright-core';
import { AppBrowser, type PhoneType } from './AppBrowser';
import { AppPage } from './AppPage';
import { isException } from './exceptions';
import { findTranslationKeys, loadTexts } from './translations';
import { accountVisits, createVisits, type Visit } from './visits';

/** One language on one type of phone. */
export interface Variant extends PhoneType {
  language: string;
}

export interface Finding extends Variant {
  /** The route of the screen. */
  screen: string;
  /** The translation key of the control that was tapped there. */
  control?: string;
  text: string;
  problem: string;
  translationKeys: string[];
}

interface CheckOptions {
  /** Path of Chromium or Chrome. */
  browserPath: string;
  variants: readonly Variant[];
  /** How many pages are open at the same time. */
  pageCount: number;
  /** Called for each text that doesn't fit, while the page still shows it. */
  onFinding?: (finding: Finding, page: Page) => Promise<void> | void;
}

interface Job {
  variant: Variant;
  /** Opens the page, and returns what to check there. */
  start: (page: AppPage) => Promise<readonly Visit[]>;
  isLoggedIn: boolean;
}

/** Opens all screens in each variant, and returns the texts that don't fit. */
export async function checkTexts({
  browserPath,
  variants,
  pageCount,
  onFinding,
}: CheckOptions): Promise<Finding[]> {
  const findings: Finding[] = [];
  const systems = [...new Set(variants.map(({ os }) => os))];
  const browsers = await Promise.all(systems.map((os) => AppBrowser.open(os, browserPath)));
  const jobs = variants.flatMap((variant) => createJobs(variant, Math.ceil(pageCount / variants.length)));

  const runJob = async ({ variant, start, isLoggedIn }: Job) => {
    const texts = loadTexts(variant.language);
    const browser = browsers.find(({ os }) => os === variant.os) as AppBrowser;
    const page = await browser.openPage(variant.language, variant, isLoggedIn);
    const app = new AppPage(page, texts);
    const variantFindings = new Set<string>();
    for (const visit of await start(app)) {
      await checkVisit(app, visit, async (problem) => {
        const id = JSON.stringify([problem.screen, problem.text, problem.problem]);
        if (variantFindings.has(id) || isException(problem)) return;
        variantFindings.add(id);
        const translationKeys = findTranslationKeys(texts, problem.text);
        const finding = { ...variant, ...problem, translationKeys };
        findings.push(finding);
        await onFinding?.(finding, page);
      });
    }
    await page.close();
  };

  const runJobs = async () => {
    for (let job = jobs.shift(); job; job = jobs.shift()) await runJob(job);
  };
  try {
    await Promise.all(Array.from({ length: pageCount }, runJobs));
  } finally {
    await Promise.all(browsers.map((browser) => browser.close()));
  }
  return findings;
}

/** Several pages can share the screens of one variant. */
function createJobs(variant: Variant, partCount: number): Job[] {
  const screenJobs = Array.from(
    { length: partCount },
    (_, part): Job => ({
      variant,
      isLoggedIn: true,
      start: async (app) => {
        await app.waitForWatch();
        return createVisits(await app.getScreenNames()).filter((_, index) => index % partCount === part);
      },
    }),
  );
  return [...screenJobs, { variant, isLoggedIn: false, start: async () => accountVisits }];
}

type AddProblem = (problem: Pick<Finding, 'screen' | 'control' | 'text' | 'problem'>) => Promise<void>;

async function checkVisit(app: AppPage, visit: Visit, addProblem: AddProblem): Promise<void> {
  for (const { screen, control, run } of visit) {
    try {
      await run(app);
    } catch (error) {
      const [firstLine] = String(error).split('\n');
      await addProblem({ screen, control, text: '', problem: `could not be checked: ${firstLine}` });
      return;
    }
    for (const { text, problem } of await app.findProblems())
      await addProblem({ screen, control, text, problem });
  }
}
