import { buildApp } from '../tools/buildApp';
import { findChromium } from '../tools/chromium';

/** Runs once before all journeys. */
export default function prepare(): void {
  findChromium();
  buildApp();
}
