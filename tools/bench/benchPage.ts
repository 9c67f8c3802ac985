/*
 * Bundles an entry script with Expo, runs it in a headless Chromium page of phone size and passes
 * that page to a callback. The bundle lives in a temporary folder, which is deleted after the
 * browser has closed.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { projectFolder } from '../buildApp';
import { findChromium } from '../chromium';
import { runExpo } from '../expo';

/**
 * No server has to listen here, because `page.route` answers this address itself.
 */
const address = 'http://localhost/';

/** A part of the app as a script. */
function bundle(entry: string, file: string): void {
  // `join(file, '..')` is the script's own folder, so exported assets are deleted together with
  // it.
  const options = ['--platform', 'web', '--dev', 'false', '--assets-dest', join(file, '..')];
  const files = ['--entry-file', `tools/bench/${entry}`, '--bundle-output', file];
  runExpo(projectFolder, ['export:embed', ...options, ...files]);
}

/** Has a browser run that file of this folder, for as long as the work with it takes. */
export async function withBenchPage(entry: string, work: (page: Page) => Promise<void>): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'));
  const script = join(folder, 'page.js');
  bundle(entry, script);
  const browser = await chromium.launch({ executablePath: await findChromium() });
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.route(address, (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: '<!doctype html><style>#root { display: flex; height: 100vh }</style><div id="root"></div>',
    }),
  );
  await page.goto(address);
  // Added after the navigation, which would discard the script, so `#root` already exists when it
  // runs.
  await page.addScriptTag({ path: script });
  await work(page);
  await browser.close();
  rmSync(folder, { recursive: true });
}
