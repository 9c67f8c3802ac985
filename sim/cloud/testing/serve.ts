import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startCloud } from '../server';

/**
 * A cloud of its own for whoever started this process: writes its port, and goes with its reader. It is empty,
 * unless it is told the port and the folder of one that was killed.
 */
async function startTestServer(
  port = '0',
  dataFolder = mkdtempSync(join(tmpdir(), 'cloud-')),
): Promise<void> {
  const { app, close } = await startCloud({
    port: Number(port),
    dataFolder,
    // Where pages in tests believe to be.
    appOrigin: 'http://localhost',
  });
  console.log((app.server.address() as AddressInfo).port);
  process.stdin.resume().on('end', async () => {
    await close();
    rmSync(dataFolder, { recursive: true });
    process.exit();
  });
}

void startTestServer(...process.argv.slice(2));
