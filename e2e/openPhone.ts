import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { type RunningCloud, startCloud } from '../sim/cloud/server';
import { buildSettings } from '../src/platform/buildSettings';
import { appFolder } from '../tools/buildApp';
import { clockOffsetMs, moveClock } from '../tools/testClock';

export interface PhoneOptions {
  width?: number;
  height?: number;
  /** False simulates a desktop computer with a mouse. */
  hasTouch?: boolean;
  /** The type and settings of the simulated phone, as URL parameters: { phone: 'ios', locale: 'pt-BR', dark: '1' }. */
  urlParams?: Record<string, string>;
  /** Whether the cloud has the demo account, with its watches and the records of several months. */
  withDemoAccount?: boolean;
}

export interface SimulatedPhone {
  isIphone: boolean;
  page: Page;
  cloud: RunningCloud;
  /** All errors in the page. Tests check at the end that there are none. */
  errors: string[];
  /**
   * Taps the button with this name or, if there is none, the element with this text. Case doesn't matter. If there are
   * several, it taps the last visible one.
   */
  tap(name: string | RegExp): Promise<void>;
  /** Waits until this text is visible. */
  waitForText(text: string | RegExp, timeout?: number): Promise<void>;
  /** Presses a button on the panel next to the phone. */
  pressPanelButton(section: string, label: string): Promise<void>;
  /** Selects an option on the panel. */
  selectPanelOption(section: string, label: string, option: string): Promise<void>;
  /**
   * Returns the lines of a list on the panel that shows what is saved on the watch, for example "Alarms" or "Contacts".
   */
  getWatchList(label: string): Promise<string[]>;
  /** Returns the text of the notice on the watch, for example that of a ringing alarm. */
  getWatchNotice(): Promise<string | undefined>;
  close(): Promise<void>;
}

/** The hosts of the app and of the regional cloud. The browser connects to the cloud of this test instead. */
const appHost = buildSettings.cloudHost;
const regionalHost = appHost.replace('localhost', '127.0.0.1');

/** Minimum time between two taps. The app ignores a second tap that comes earlier. */
const MIN_TAP_INTERVAL_MS = 500;

const escapeRegExp = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

/** Starts a separate cloud, and opens the app in a browser with the size of a phone. */
export async function openPhone({
  width = 390,
  height = 844,
  hasTouch = true,
  urlParams,
  withDemoAccount,
}: PhoneOptions = {}): Promise<SimulatedPhone> {
  const dataFolder = mkdtempSync(join(tmpdir(), 'qiv-watch-'));
  const cloud = await startCloud({ port: 0, dataFolder, appFolder, withDemoAccount });
  const { port } = cloud.app.server.address() as AddressInfo;
  const browser = await chromium.launch({
    executablePath: process.env.JOURNEY_BROWSER,
    args: [`--host-resolver-rules=MAP ${appHost} localhost:${port},MAP ${regionalHost} localhost:${port}`],
  });
  const page = await browser.newPage({ viewport: { width, height }, hasTouch, locale: 'en-US' });
  await page.addInitScript(moveClock, clockOffsetMs);

  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(String(error)));
  page.on('console', (message) => {
    if (message.type() === 'error') errors.push(message.text());
  });

  const environmentParams = Object.fromEntries(new URLSearchParams(process.env.JOURNEY_PHONE));
  const searchParams = new URLSearchParams({
    width: String(width),
    height: String(height),
    ...environmentParams,
    ...urlParams,
  });
  await page.goto(`http://${appHost}/?${searchParams}`);

  const operateControl = (sectionTitle: string, label: string, option?: string) =>
    page.evaluate(
      (target) => {
        const controls =
          globalThis.simulationPanel?.find((section) => section.title === target.sectionTitle)?.controls ??
          [];
        const control = controls.find(({ label }) => label === target.label);
        if (control?.kind === 'button') return control.press() as Promise<void>;
        if (control?.kind === 'choice' && target.option)
          return control.choose(target.option) as Promise<void>;
        throw new Error(`The panel has no "${target.sectionTitle}: ${target.label}".`);
      },
      { sectionTitle, label, option },
    );

  return {
    isIphone: searchParams.get('phone') === 'ios',
    page,
    cloud,
    errors,
    tap: async (name) => {
      const pattern = typeof name === 'string' ? new RegExp(`^${escapeRegExp(name)}$`, 'i') : name;
      const buttons = page.getByRole('button', { name: pattern }).filter({ visible: true });
      const texts = page.getByText(pattern).filter({ visible: true });
      await buttons.or(texts).last().waitFor();
      await ((await buttons.count()) > 0 ? buttons : texts).last().click();
      await page.waitForTimeout(MIN_TAP_INTERVAL_MS);
    },
    waitForText: (text, timeout) =>
      page.getByText(text, { exact: true }).filter({ visible: true }).last().waitFor({ timeout }),
    pressPanelButton: operateControl,
    selectPanelOption: operateControl,
    getWatchList: (label) =>
      page.evaluate((wantedLabel) => {
        const section = globalThis.simulationPanel?.find(({ title }) => title === 'On the watch');
        const control = section?.controls.find(({ label }) => label === wantedLabel);
        if (control?.kind !== 'list') throw new Error(`The panel has no list "${wantedLabel}".`);
        return (control.lines() ?? []).map(({ text, isOn }) => (isOn === false ? `${text} (off)` : text));
      }, label),
    getWatchNotice: () =>
      page.evaluate(() => {
        const controls = globalThis.simulationPanel?.flatMap((section) => section.controls) ?? [];
        return controls.find((control) => control.kind === 'watch')?.look().notice?.text;
      }),
    close: async () => {
      await browser.close();
      await cloud.close();
      rmSync(dataFolder, { recursive: true });
    },
  };
}
