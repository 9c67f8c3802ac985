/*
 * Starts the cloud with settings from environment variables, or else with the port of the build
 * settings and folders below the project root. It keeps running until a signal closes it.
 */
import './environment';
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { buildSettings } from '../../src/platform/buildSettings';
import { startCloud } from './server';

const ROOT = join(__dirname, '../..');

async function main(): Promise<void> {
  const port = Number(process.env.PORT ?? new URL(`http://${buildSettings.cloudHost}`).port);
  const appFolder = process.env.APP_FOLDER ?? join(ROOT, 'dist');
  const { close } = await startCloud({
    port,
    dataFolder: process.env.CLOUD_DATA ?? join(ROOT, '.data/cloud'),
    appFolder: existsSync(appFolder) ? appFolder : undefined,
  });
  console.log(`QIV Watch: http://localhost:${port}/`);

  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    // The process exits only after the cloud has closed. A repeated signal finds no handler and
    // ends the process immediately.
    process.once(signal, () => void close().then(() => process.exit(0)));
  }
}

void main();
