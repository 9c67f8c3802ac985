import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core';
import { DEMO_EMAIL, DEMO_PASSWORD } from '../../sim/cloud/demo';
import { type RunningCloud, startCloud } from '../../sim/cloud/server';
import { buildSettings } from '../../src/platform/buildSettings';
import { appFolder } from '../buildApp';
import { clockOffsetMs, moveClock } from '../testClock';
import { speedUpPages } from './pageActivity';

export interface PhoneType {
  os: 'android' | 'ios';
  width: number;
  isDark: boolean;
}

const HEIGHT = 780;

/** tsx adds calls of this function to the source code that pages receive. */
const namingHelper = 'globalThis.__name = (value) => value';

/** A phone whose user is logged in to the demo account. Its pages show the app in several languages at once. */
export class AppBrowser {
  private constructor(
    readonly os: PhoneType['os'],
    private readonly context: BrowserContext,
    /** Shows the app as it is before the login. */
    private readonly guestContext: BrowserContext,
    private readonly cloud: RunningCloud,
    private readonly dataFolder: string,
  ) {}

  static async open(os: PhoneType['os'], browserPath: string): Promise<AppBrowser> {
    const dataFolder = mkdtempSync(join(tmpdir(), 'qiv-watch-'));
    const cloud = await startCloud({ port: 0, dataFolder, appFolder, withDemoAccount: true });
    const { port } = cloud.app.server.address() as AddressInfo;
    const host = buildSettings.cloudHost;
    const regionalHost = host.replace('localhost', '127.0.0.1');
    const browser = await chromium.launch({
      executablePath: browserPath,
      args: [
        `--host-resolver-rules=MAP ${host} localhost:${port},MAP ${regionalHost} localhost:${port}`,
        // Maps would keep the processor busy. Without them, the app shows a plain background.
        '--disable-3d-apis',
      ],
    });
    const [context, guestContext] = await Promise.all([createContext(browser), createContext(browser)]);
    const appBrowser = new AppBrowser(os, context, guestContext, cloud, dataFolder);
    await appBrowser.logIn();
    return appBrowser;
  }

  /** Opens the app in a language. */
  async openPage(
    language: string,
    { width, isDark }: Omit<PhoneType, 'os'>,
    isLoggedIn: boolean,
  ): Promise<Page> {
    const page = await openWindow(isLoggedIn ? this.context : this.guestContext);
    await page.setViewportSize({ width, height: HEIGHT });
    const size = { width: String(width), height: String(HEIGHT) };
    const params = { phone: this.os, locale: language, dark: isDark ? '1' : '0', ...size };
    await page.goto(`http://${buildSettings.cloudHost}/?${new URLSearchParams(params)}`);
    return page;
  }

  /** Logs in, agrees to the first permission prompts, and selects the second watch, because it has more settings. */
  private async logIn(): Promise<void> {
    const page = await this.openPage('en', { width: 390, isDark: false }, true);
    await page.getByPlaceholder('Email').fill(DEMO_EMAIL);
    await page.getByPlaceholder('Password').fill(DEMO_PASSWORD);
    await page.getByRole('checkbox').check();
    await page.getByRole('button', { name: 'SIGN IN', exact: true }).click();
    if (this.os === 'android') await page.getByText('CONFIRM', { exact: true }).click();
    await page.getByText('CONNECTED', { exact: true }).first().waitFor();
    await page.getByRole('tab', { name: 'EXERCISE' }).click();
    if (this.os === 'android') await page.getByText('CONFIRM', { exact: true }).click();
    await page.getByRole('tab', { name: 'Device' }).click();
    if (this.os === 'android') await page.getByText('CONFIRM', { exact: true }).click();
    await page.getByText('Switch', { exact: true }).click();
    await page.getByText(/^Watch Kesto 2_/).click();
    await page.getByText('Watch Kesto 2', { exact: true }).click();
    await page.getByRole('button', { name: /^Watch Kesto 2\s*\d+%/ }).waitFor();
    await page.close();
  }

  async close(): Promise<void> {
    await this.context.browser()?.close();
    await this.cloud.close();
    rmSync(this.dataFolder, { recursive: true });
  }
}

async function createContext(browser: Browser): Promise<BrowserContext> {
  const context = await browser.newContext({ hasTouch: true, reducedMotion: 'reduce', locale: 'en-US' });
  await context.addInitScript(namingHelper);
  await speedUpPages(context);
  await context.addInitScript(moveClock, clockOffsetMs);
  return context;
}

/**
 * Opens an empty page in its own window. If several pages shared a window, Chromium would render the covered ones only
 * about once per second.
 */
async function openWindow(context: BrowserContext): Promise<Page> {
  const opener = await context.newPage();
  const windowPromise = opener.waitForEvent('popup');
  await opener.evaluate(() => void window.open('', '', 'popup'));
  const page = await windowPromise;
  await opener.close();
  return page;
}
