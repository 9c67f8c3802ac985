import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startCloud } from '../server';

/**
 * Starts a cloud for the process that started this one. Prints the port, and stops when the parent process closes the
 * input. The cloud is empty, unless the port and folder of one that was killed are passed.
 */
async function startTestServer(
  port = '0',
  dataFolder = mkdtempSync(join(tmpdir(), 'cloud-')),
): Promise<void> {
  const { app, close } = await startCloud({
    port: Number(port),
    dataFolder,
    // The origin of pages in tests.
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
