import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { type RunningCloud, startCloud } from '../sim/cloud/server';
import { buildSettings } from '../src/platform/buildSettings';
import { appFolder } from '../tools/buildApp';
import { clockOffsetMs, moveClock } from './testClock';

export interface PhoneOptions {
  width?: number;
  height?: number;
  /** False for a desktop, which has a mouse only. */
  hasTouch?: boolean;
  /** What the phone is, as the address says it: { phone: 'ios', locale: 'pt-BR', dark: '1' }. */
  urlParams?: Record<string, string>;
  /** With the account that has been in use for months, and its watches. */
  withDemoAccount?: boolean;
}

export interface SimulatedPhone {
  isIphone: boolean;
  page: Page;
  cloud: RunningCloud;
  /** Everything that went wrong in the page. A journey ends with this being empty. */
  errors: string[];
  /** Taps the button of this name, or else this text, in capitals or not; of several the one in front. */
  tap(name: string | RegExp): Promise<void>;
  /** Waits until this text shows. */
  waitForText(text: string | RegExp, timeout?: number): Promise<void>;
  /** Presses a button of the panel, as a person beside the phone would. */
  pressPanelButton(section: string, label: string): Promise<void>;
  /** Chooses an option of the panel. */
  selectPanelOption(section: string, label: string, option: string): Promise<void>;
  /** What the watch holds, line by line: "Alarms", "Contacts" or another list of the panel. */
  getWatchList(list: string): Promise<string[]>;
  /** What lies over the watch's face, such as an alarm that rings. */
  getWatchNotice(): Promise<string | undefined>;
  close(): Promise<void>;
}

/** The app's own address and the cloud's regional one: the browser is told that they lead to this journey's cloud. */
const appHost = buildSettings.cloudHost;
const regionalHost = appHost.replace('localhost', '127.0.0.1');

/** The app takes a tap that follows another one sooner for a slip. */
const MIN_TAP_INTERVAL_MS = 500;

const escapeRegExp = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

/** Starts a cloud of its own and opens the app in a browser of a phone's size. */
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

  const sharedParams = Object.fromEntries(new URLSearchParams(process.env.JOURNEY_PHONE));
  const searchParams = new URLSearchParams({
    width: String(width),
    height: String(height),
    ...sharedParams,
    ...urlParams,
  });
  await page.goto(`http://${appHost}/?${searchParams}`);

  const operateControl = (sectionTitle: string, label: string, option?: string) =>
    page.evaluate(
      (target) => {
        const controls =
          globalThis.simulationPanel?.find((section) => section.title === target.title)?.controls ?? [];
        const control = controls.find(({ label }) => label === target.name);
        if (control?.kind === 'button') return control.press() as Promise<void>;
        if (control?.kind === 'choice' && target.option)
          return control.choose(target.option) as Promise<void>;
        throw new Error(`The panel has no "${target.title}: ${target.name}".`);
      },
      { title: sectionTitle, name: label, option },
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
