import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { expoProgram, readSettings } from './expo';
import { freePort } from './freePort';

const projectFolder = join(__dirname, '..');
const BUNDLER_PORT = 8081;

/** "--dev" leaves the app to the bundler, which brings every change of the code into the page at once. */
const isDevelopment = process.argv.includes('--dev');

/** Where the app looks for its cloud. */
const cloudHost = new URL(`http://${readSettings(projectFolder).EXPO_PUBLIC_CLOUD_HOST}`);
const usualPort = Number(cloudHost.port);

async function startCloud(port: number, app: { appOrigin?: string; appFolder?: string }): Promise<void> {
  // Only now: the build settings read the environment when they load.
  const cloud = await import('../sim/cloud/server');
  const { DEMO_EMAIL, DEMO_PASSWORD } = await import('../sim/cloud/demo');
  // Two clouds at a time cannot share their data.
  const dataFolder = join(projectFolder, '.data', port === usualPort ? '' : String(port));
  await cloud.startCloud({ port, dataFolder, withDemoAccount: true, ...app });
  console.log(`QIV Watch: ${app.appOrigin ?? `http://localhost:${port}`}`);
  console.log(`To look around without registering: ${DEMO_EMAIL}, password ${DEMO_PASSWORD}`);
}

async function develop(): Promise<void> {
  const port = await freePort(usualPort);
  const bundlerPort = await freePort(BUNDLER_PORT);
  Object.assign(process.env, { EXPO_PUBLIC_CLOUD_HOST: `${cloudHost.hostname}:${port}`, EXPO_OFFLINE: '1' });
  await startCloud(port, { appOrigin: `http://localhost:${bundlerPort}` });
  const bundler = [expoProgram('cli'), 'start', '--localhost', '--port', String(bundlerPort)];
  spawn(process.execPath, bundler, { stdio: 'inherit' });
}

async function serveBuild(): Promise<void> {
  const { appFolder, buildApp } = await import('./buildApp');
  buildApp();
  await startCloud(usualPort, { appFolder });
}

(isDevelopment ? develop() : serveBuild()).catch((error: NodeJS.ErrnoException) => {
  console.error(
    error.code === 'EADDRINUSE'
      ? `Port ${usualPort} is taken: is QIV Watch running already? If not, name another one in .env.local.`
      : error,
  );
  process.exit(1);
});
