import { buildApp } from '../tools/buildApp';
import { findChromium } from '../tools/chromium';

/** Runs once before all journeys. */
export default async function prepare(): Promise<void> {
  buildApp();
  // Journeys run in processes of their own, which get this one's settings.
  process.env.JOURNEY_BROWSER = await findChromium();
}
