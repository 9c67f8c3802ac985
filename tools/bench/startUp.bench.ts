import { tmpdir } from 'node:os';
import { join } from 'node:path';
import fastifyStatic from '@fastify/static';
import fastify from 'fastify';
import type { Browser, Page } from 'playwright-core';
import { openDemoAccount } from '../../e2e/openDemoAccount';
import buildAppAndFindBrowser from '../../e2e/prepare';
import { exportWebApp, projectFolder } from '../buildApp';
import { median, reportRatio } from './report';

const ROUNDS = 15;
/** The splash screen is always shown for this time. */
const SPLASH_MS = 1500;
/** Languages whose translations are loaded when the app starts. Thai has the largest file. */
const LOCALES = ['th-TH', 'ar-EG', 'ja-JP'];

const hasEmptyApp = () => document.querySelector('#root *') !== null;
const hasLogin = () => document.querySelector('input[type="password"]') !== null;
const hasCards = () => document.body.textContent.includes('HEART RATE');

async function serveEmptyApp(): Promise<string> {
  const folder = join(tmpdir(), 'qiv-watch-empty-app');
  exportWebApp(join(projectFolder, 'tools/emptyApp'), folder);
  const server = fastify({ forceCloseConnections: true });
  await server.register(fastifyStatic, { root: folder });
  return server.listen({ port: 0 });
}

/** Returns the milliseconds from opening the URL until the page is ready. */
async function measureLoadTime(page: Page, isReady: () => boolean, url = page.url()): Promise<number> {
  await page.goto(url, { waitUntil: 'commit' });
  // This checks each frame. The method `waitFor` of a locator soon checks only twice a second.
  await page.waitForFunction(isReady);
  return page.evaluate(() => performance.now());
}

async function measureStartUp(): Promise<void> {
  await buildAppAndFindBrowser();
  const emptyAppUrl = await serveEmptyApp();
  const phone = await openDemoAccount();
  const browser = phone.page.context().browser() as Browser;
  const { origin } = new URL(phone.page.url());
  // Each page is opened again in the same tab. So after the first rounds, the browser has cached and compiled its code.
  // Phones neither download nor compile the app when it starts.
  const openTab = () => browser.newPage({ viewport: { width: 390, height: 844 } });
  const [emptyAppTab, loginTab] = [await openTab(), await openTab()];

  const times = {
    empty: [] as number[],
    login: [] as number[],
    translated: [] as number[],
    home: [] as number[],
  };
  for (let round = 0; round < ROUNDS; round++) {
    const locale = LOCALES[round % LOCALES.length];
    times.empty.push(await measureLoadTime(emptyAppTab, hasEmptyApp, emptyAppUrl));
    times.login.push((await measureLoadTime(loginTab, hasLogin, `${origin}?locale=en-US`)) - SPLASH_MS);
    times.translated.push(
      (await measureLoadTime(loginTab, hasLogin, `${origin}?locale=${locale}`)) - SPLASH_MS,
    );
    times.home.push((await measureLoadTime(phone.page, hasCards)) - SPLASH_MS);
  }
  await phone.close();
  // Don't compare the shortest times: other processes disturb a long measurement more often than a short one.
  const [emptyTime, loginTime, translatedTime, homeTime] = Object.values(times).map(median) as [
    number,
    number,
    number,
    number,
  ];
  reportRatio('opening the login, relative to an empty app', loginTime / emptyTime, 4);
  reportRatio('opening the login in another language, relative to English', translatedTime / loginTime, 1.3);
  reportRatio('opening the home screen with its cards, relative to an empty app', homeTime / emptyTime, 6);
  process.exit();
}

void measureStartUp();
