import { buildApp } from '../tools/buildApp';
import { findOrUnpackChromium } from '../tools/chromium';

/** Runs once before all end-to-end tests. */
export default async function buildAppAndFindBrowser(): Promise<void> {
  buildApp();
  // The tests run in separate processes, which inherit this environment.
  process.env.JOURNEY_BROWSER = await findOrUnpackChromium();
}
