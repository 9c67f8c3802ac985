import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { type RunningCloud, startCloud } from '../sim/cloud/server';
import { appFolder } from '../tools/buildApp';
import { findChromium } from './chromium';

interface PhoneWishes {
  width?: number;
  height?: number;
  /** What the phone is, as the address says it: { phone: 'ios', locale: 'pt-BR', dark: '1' }. */
  phone?: Record<string, string>;
}

export interface OpenPhone {
  page: Page;
  cloud: RunningCloud;
  /** Everything that went wrong in the page. A journey ends with this being empty. */
  errors: string[];
  /** Presses a button of the panel, as a person beside the phone would. */
  press(section: string, label: string): Promise<void>;
  close(): Promise<void>;
}

/** The app's own address and the cloud's regional one: the browser is told that they lead to this journey's cloud. */
const appAddress = 'localhost:8787';
const regionalAddress = '127.0.0.1:8787';

/** Starts a cloud that knows nobody yet and opens the app in a browser of a phone's size. */
export async function openPhone({
  width = 390,
  height = 844,
  phone = {},
}: PhoneWishes = {}): Promise<OpenPhone> {
  const dataFolder = mkdtempSync(join(tmpdir(), 'qiv-watch-'));
  const cloud = await startCloud({ port: 0, dataFolder, appFolder });
  const { port } = cloud.app.server.address() as AddressInfo;
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: [
      `--host-resolver-rules=MAP ${appAddress} localhost:${port},MAP ${regionalAddress} localhost:${port}`,
    ],
  });
  const page = await browser.newPage({ viewport: { width, height }, hasTouch: true });

  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(String(error)));
  page.on('console', (message) => {
    if (message.type() === 'error') errors.push(message.text());
  });

  const wishes = new URLSearchParams({ width: String(width), height: String(height), ...phone });
  await page.goto(`http://${appAddress}/?${wishes}`);

  return {
    page,
    cloud,
    errors,
    press: async (section, label) => {
      await page.evaluate(
        ([title, name]) => {
          const controls = globalThis.simulationPanel?.find((each) => each.title === title)?.controls ?? [];
          const button = controls.find((control) => control.kind === 'button' && control.label === name);
          if (button?.kind !== 'button') throw new Error(`The panel has no button "${title}: ${name}".`);
          return button.press() as Promise<void>;
        },
        [section, label] as const,
      );
    },
    close: async () => {
      await browser.close();
      await cloud.close();
      rmSync(dataFolder, { recursive: true });
    },
  };
}
