/*
 * Turns one entry file into a script in a new temporary folder, runs it in a browser page and
 * hands that page to the caller's measurement. The browser stays open until the promise of the
 * measurement resolves, and the folder is deleted last.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { projectFolder } from '../buildApp';
import { findOrUnpackChromium } from '../chromium';
import { runExpo } from '../expo';

const PAGE_URL = 'http://localhost/';

/** Bundles a part of the app as a script. */
function bundlePage(entryFile: string, outputFile: string): void {
  const buildOptions = ['--platform', 'web', '--dev', 'false', '--assets-dest', join(outputFile, '..')];
  const fileOptions = ['--entry-file', `tools/bench/${entryFile}`, '--bundle-output', outputFile];
  runExpo(projectFolder, ['export:embed', ...buildOptions, ...fileOptions]);
}

/** Runs a file of this folder in a browser page, and closes the browser after the measurement. */
export async function withBenchmarkPage(
  entryFile: string,
  measure: (page: Page) => Promise<void>,
): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'));
  const scriptPath = join(folder, 'page.js');
  bundlePage(entryFile, scriptPath);
  const browser = await chromium.launch({ executablePath: await findOrUnpackChromium() });
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  // Answers the request for the page right here, so no server has to run. The route must be
  // registered before the page is opened.
  await page.route(PAGE_URL, (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: '<!doctype html><style>#root { display: flex; height: 100vh }</style><div id="root"></div>',
    }),
  );
  await page.goto(PAGE_URL);
  // The script is added after the page has loaded, so it finds the root element when it runs.
  await page.addScriptTag({ path: scriptPath });
  await measure(page);
  await browser.close();
  rmSync(folder, { recursive: true });
}
