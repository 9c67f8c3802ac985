/*
 * Runs the start script as a child process while its port is taken, and checks its output and exit
 * code.
 */
import { spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';

it('prints the setting for a free port, and does not build the app, if the port is in use', async () => {
  // Port 0 lets the system choose a free port, which address() can give only once the server is
  // listening.
  const otherServer = createServer().listen(0, 'localhost');
  await once(otherServer, 'listening');
  const { port } = otherServer.address() as AddressInfo;
  const { status, stdout, stderr } = spawnSync(
    process.execPath,
    ['--import', 'tsx', join(__dirname, 'start.ts')],
    { encoding: 'utf8', env: { ...process.env, EXPO_PUBLIC_CLOUD_HOST: `localhost:${port}` } },
  );
  otherServer.close();
  expect(stderr).toMatch(/^EXPO_PUBLIC_CLOUD_HOST=localhost:\d+$/m);
  expect(stdout).toBe('');
  expect(status).toBe(1);
});
