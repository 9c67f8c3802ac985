import { tmpdir } from 'node:os';
import { join } from 'node:path';
import fastifyStatic from '@fastify/static';
import fastify from 'fastify';
import { type Browser, chromium } from 'playwright-core';
import { appFolder, buildApp, exportWeb, projectFolder } from '../buildApp';
import { findChromium } from '../chromium';
import { median, reportRatio } from './ratio';

const rounds = 15;
/** Their tables are loaded when the app starts; Thai has the largest. */
const locales = ['th-TH', 'ar-EG', 'ja-JP'];

async function serve(folder: string): Promise<string> {
  const server = fastify({ forceCloseConnections: true });
  await server.register(fastifyStatic, { root: folder });
  return server.listen({ port: 0 });
}

/** From the request for the page until something is drawn. */
async function timeToFirstScreen(browser: Browser, address: string): Promise<number> {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(address);
  const time = await page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const observer = new PerformanceObserver((list) => {
          const [painted] = list.getEntriesByName('first-contentful-paint');
          if (painted) resolve(painted.startTime);
        });
        observer.observe({ type: 'paint', buffered: true });
      }),
  );
  await page.close();
  return time;
}

async function measure(): Promise<void> {
  const emptyFolder = join(tmpdir(), 'qiv-watch-empty-app');
  buildApp();
  exportWeb(join(projectFolder, 'tools/emptyApp'), emptyFolder);
  const app = await serve(appFolder);
  const empty = await serve(emptyFolder);
  const browser = await chromium.launch({ executablePath: await findChromium() });

  const times = { app: [] as number[], empty: [] as number[], translated: [] as number[] };
  for (let round = 0; round < rounds; round++) {
    times.app.push(await timeToFirstScreen(browser, `${app}?locale=en-US`));
    times.empty.push(await timeToFirstScreen(browser, empty));
    times.translated.push(
      await timeToFirstScreen(browser, `${app}?locale=${locales[round % locales.length]}`),
    );
  }
  await browser.close();
  reportRatio('first screen, beside an empty app', median(times.app) / median(times.empty), 1.5);
  reportRatio(
    'first screen in another language, beside English',
    median(times.translated) / median(times.app),
    1.1,
  );
  process.exit();
}

void measure();
