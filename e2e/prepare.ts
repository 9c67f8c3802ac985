import { buildApp } from '../tools/buildApp';
import { findChromium } from '../tools/chromium';

/** Runs once before all journeys. */
export default async function prepare(): Promise<void> {
  buildApp();
  await findChromium();
}
