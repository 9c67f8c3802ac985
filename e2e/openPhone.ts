import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { type RunningCloud, startCloud } from '../sim/cloud/server';
import { buildSettings } from '../src/platform/buildSettings';
import { appFolder } from '../tools/buildApp';
import { setClockAhead, timeAhead } from './journeyTime';

export interface PhoneWishes {
  width?: number;
  height?: number;
  /** False for a desktop, which has a mouse only. */
  hasTouch?: boolean;
  /** What the phone is, as the address says it: { phone: 'ios', locale: 'pt-BR', dark: '1' }. */
  phone?: Record<string, string>;
  /** With the account that has been in use for months, and its watches. */
  withDemoAccount?: boolean;
}

export interface OpenPhone {
  isIphone: boolean;
  page: Page;
  cloud: RunningCloud;
  /** Everything that went wrong in the page. A journey ends with this being empty. */
  errors: string[];
  /** Taps the button of this name, or else this text, in capitals or not; of several the one in front. */
  tap(name: string | RegExp): Promise<void>;
  /** Waits until this text shows. */
  see(text: string | RegExp, timeout?: number): Promise<void>;
  /** Presses a button of the panel, as a person beside the phone would. */
  press(section: string, label: string): Promise<void>;
  /** Chooses an option of the panel. */
  choose(section: string, label: string, option: string): Promise<void>;
  /** What the watch holds, line by line: "Alarms", "Contacts" or another list of the panel. */
  onWatch(list: string): Promise<string[]>;
  /** What lies over the watch's face, such as an alarm that rings. */
  noticeOnWatch(): Promise<string | undefined>;
  close(): Promise<void>;
}

/** The app's own address and the cloud's regional one: the browser is told that they lead to this journey's cloud. */
const appAddress = buildSettings.cloudHost;
const regionalAddress = appAddress.replace('localhost', '127.0.0.1');

/** The app takes a tap that follows another one sooner for a slip. */
const noDoubleTap = 500;

const escaped = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

/** Starts a cloud of its own and opens the app in a browser of a phone's size. */
export async function openPhone({
  width = 390,
  height = 844,
  hasTouch = true,
  phone,
  withDemoAccount,
}: PhoneWishes = {}): Promise<OpenPhone> {
  const dataFolder = mkdtempSync(join(tmpdir(), 'qiv-watch-'));
  const cloud = await startCloud({ port: 0, dataFolder, appFolder, withDemoAccount });
  const { port } = cloud.app.server.address() as AddressInfo;
  const browser = await chromium.launch({
    executablePath: process.env.JOURNEY_BROWSER,
    args: [
      `--host-resolver-rules=MAP ${appAddress} localhost:${port},MAP ${regionalAddress} localhost:${port}`,
    ],
  });
  const page = await browser.newPage({ viewport: { width, height }, hasTouch, locale: 'en-US' });
  await page.addInitScript(setClockAhead, timeAhead);

  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(String(error)));
  page.on('console', (message) => {
    if (message.type() === 'error') errors.push(message.text());
  });

  const ofAllJourneys = Object.fromEntries(new URLSearchParams(process.env.JOURNEY_PHONE));
  const wishes = new URLSearchParams({
    width: String(width),
    height: String(height),
    ...ofAllJourneys,
    ...phone,
  });
  await page.goto(`http://${appAddress}/?${wishes}`);

  const use = (title: string, name: string, option?: string) =>
    page.evaluate(
      (wish) => {
        const controls =
          globalThis.simulationPanel?.find((each) => each.title === wish.title)?.controls ?? [];
        const control = controls.find(({ label }) => label === wish.name);
        if (control?.kind === 'button') return control.press() as Promise<void>;
        if (control?.kind === 'choice' && wish.option) return control.choose(wish.option) as Promise<void>;
        throw new Error(`The panel has no "${wish.title}: ${wish.name}".`);
      },
      { title, name, option },
    );

  return {
    isIphone: wishes.get('phone') === 'ios',
    page,
    cloud,
    errors,
    tap: async (name) => {
      const pattern = typeof name === 'string' ? new RegExp(`^${escaped(name)}$`, 'i') : name;
      const buttons = page.getByRole('button', { name: pattern }).filter({ visible: true });
      const texts = page.getByText(pattern).filter({ visible: true });
      await buttons.or(texts).last().waitFor();
      await ((await buttons.count()) > 0 ? buttons : texts).last().click();
      await page.waitForTimeout(noDoubleTap);
    },
    see: (text, timeout) =>
      page.getByText(text, { exact: true }).filter({ visible: true }).last().waitFor({ timeout }),
    press: use,
    choose: use,
    onWatch: (list) =>
      page.evaluate((wanted) => {
        const section = globalThis.simulationPanel?.find(({ title }) => title === 'On the watch');
        const control = section?.controls.find(({ label }) => label === wanted);
        if (control?.kind !== 'list') throw new Error(`The panel has no list "${wanted}".`);
        return (control.lines() ?? []).map(({ text, isOn }) => (isOn === false ? `${text} (off)` : text));
      }, list),
    noticeOnWatch: () =>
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
