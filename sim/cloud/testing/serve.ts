import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startCloud } from '../server';

/** An empty cloud of its own for whoever started this process: writes its port, and goes with its reader. */
async function serve(): Promise<void> {
  const dataFolder = mkdtempSync(join(tmpdir(), 'cloud-'));
  const { app, close } = await startCloud({ port: 0, dataFolder });
  console.log((app.server.address() as AddressInfo).port);
  process.stdin.resume().on('end', async () => {
    await close();
    rmSync(dataFolder, { recursive: true });
    process.exit();
  });
}

void serve();
