import '../sim/cloud/environment';
import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { DEMO_EMAIL, DEMO_PASSWORD } from '../sim/cloud/demo';
import { startCloud } from '../sim/cloud/server';
import { buildSettings } from '../src/platform/buildSettings';
import { appFolder, buildApp, projectFolder } from './buildApp';

/** Where the built app looks for its cloud. */
const port = Number(buildSettings.cloudHost.split(':')[1] ?? 8787);
const bundlerPort = 8081;

/** "--dev" leaves the app to the bundler, which brings every change of the code into the page at once. */
const isDevelopment = process.argv.includes('--dev');

async function start(): Promise<void> {
  if (!isDevelopment) buildApp();
  await startCloud({
    port,
    dataFolder: join(projectFolder, '.data'),
    appFolder: isDevelopment ? undefined : appFolder,
    withDemoAccount: true,
  });
  if (isDevelopment) {
    const env = { ...process.env, EXPO_OFFLINE: '1' };
    spawn('npx', ['expo', 'start', '--port', String(bundlerPort)], { env, stdio: 'inherit' });
  }
  console.log(`QIV Watch: http://localhost:${isDevelopment ? bundlerPort : port}`);
  console.log(`To look around without registering: ${DEMO_EMAIL}, password ${DEMO_PASSWORD}`);
}

start().catch((error: NodeJS.ErrnoException) => {
  console.error(
    error.code === 'EADDRINUSE'
      ? `Port ${port} is taken: is QIV Watch running already? If not, name another one in .env.local.`
      : error,
  );
  process.exit(1);
});
