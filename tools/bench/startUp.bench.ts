import { tmpdir } from 'node:os';
import { join } from 'node:path';
import fastifyStatic from '@fastify/static';
import fastify from 'fastify';
import type { Browser, Page } from 'playwright-core';
import { openDemoAccount } from '../../e2e/openDemoAccount';
import prepare from '../../e2e/prepare';
import { exportWeb, projectFolder } from '../buildApp';
import { least, reportRatio } from './ratio';

const ROUNDS = 9;
/** The splash takes its time whatever the app does. */
const SPLASH_MS = 1500;
/** Their tables are loaded when the app starts; Thai has the largest. */
const LOCALES = ['th-TH', 'ar-EG', 'ja-JP'];

const LOGIN = 'input[type="password"]';
const CARDS = 'text=HEART RATE';

async function serveEmptyApp(): Promise<string> {
  const folder = join(tmpdir(), 'qiv-watch-empty-app');
  exportWeb(join(projectFolder, 'tools/emptyApp'), folder);
  const server = fastify({ forceCloseConnections: true });
  await server.register(fastifyStatic, { root: folder });
  return server.listen({ port: 0 });
}

/** From the request for the page until that is to be seen. */
async function timeTo(page: Page, selector: string, address = page.url()): Promise<number> {
  await page.goto(address);
  await page.locator(selector).first().waitFor();
  return page.evaluate(() => performance.now());
}

async function inNewBrowser(browser: Browser, selector: string, address: string): Promise<number> {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  const time = await timeTo(page, selector, address);
  await page.close();
  return time;
}

async function measure(): Promise<void> {
  await prepare();
  const empty = await serveEmptyApp();
  const phone = await openDemoAccount();
  const browser = phone.page.context().browser() as Browser;
  const { origin } = new URL(phone.page.url());

  const times = {
    empty: [] as number[],
    login: [] as number[],
    translated: [] as number[],
    home: [] as number[],
  };
  for (let round = 0; round < ROUNDS; round++) {
    const locale = LOCALES[round % LOCALES.length];
    times.empty.push(await inNewBrowser(browser, '#root *', empty));
    times.login.push((await inNewBrowser(browser, LOGIN, `${origin}?locale=en-US`)) - SPLASH_MS);
    times.translated.push((await inNewBrowser(browser, LOGIN, `${origin}?locale=${locale}`)) - SPLASH_MS);
    times.home.push((await timeTo(phone.page, CARDS)) - SPLASH_MS);
  }
  await phone.close();
  const [start, login, translated, home] = Object.values(times).map(least) as [
    number,
    number,
    number,
    number,
  ];
  reportRatio('the login, beside an empty app', login / start, 5.5);
  reportRatio('the login in another language, beside English', translated / login, 1.3);
  reportRatio('home with its cards, beside an empty app', home / start, 5);
  process.exit();
}

void measure();
