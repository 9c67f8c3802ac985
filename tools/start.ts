import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { getExpoProgramPath, readSettings } from './expo';
import { findFreePort } from './findFreePort';

const projectFolder = join(__dirname, '..');
const BUNDLER_PORT = 8081;
const POLL_INTERVAL_MS = 200;

/** With "--dev", the bundler serves the app, and updates the page after every change of the code. */
const isDevelopment = process.argv.includes('--dev');

/** The host and port of the cloud that the app connects to. */
const cloudHost = new URL(`http://${readSettings(projectFolder).EXPO_PUBLIC_CLOUD_HOST}`);
const defaultPort = Number(cloudHost.port);

async function startLocalCloud(
  port: number,
  options: { appOrigin?: string; appFolder?: string },
): Promise<void> {
  // Don't import this file earlier, because the build settings read the environment when they are loaded.
  const cloudServer = await import('../sim/cloud/server');
  // Use a separate folder for each port, because two running clouds can't share their data.
  const dataFolder = join(projectFolder, '.data', port === defaultPort ? '' : String(port));
  await cloudServer.startCloud({ port, dataFolder, withDemoAccount: true, ...options });
}

async function printUrlAndAccount(url: string): Promise<void> {
  // This file loads the build settings, too.
  const { DEMO_EMAIL, DEMO_PASSWORD } = await import('../sim/cloud/demo');
  console.log(`QIV Watch: ${url}`);
  console.log(`To look around without registering: ${DEMO_EMAIL}, password ${DEMO_PASSWORD}`);
}

async function startDevelopmentServer(): Promise<void> {
  const port = await findFreePort(defaultPort);
  const bundlerPort = await findFreePort(BUNDLER_PORT);
  Object.assign(process.env, { EXPO_PUBLIC_CLOUD_HOST: `${cloudHost.hostname}:${port}`, EXPO_OFFLINE: '1' });
  const appOrigin = `http://localhost:${bundlerPort}`;
  await startLocalCloud(port, { appOrigin });
  const bundlerArgs = [getExpoProgramPath('cli'), 'start', '--localhost', '--port', String(bundlerPort)];
  const bundler = spawn(process.execPath, bundlerArgs, { stdio: 'inherit' });
  // Only the bundler serves the app, so this command ends when the bundler ends.
  bundler.once('exit', (code) => process.exit(code ?? 1));
  // With "--localhost", the bundler listens only on 127.0.0.1, and "localhost" may be another address.
  while (!(await isReachable(`http://127.0.0.1:${bundlerPort}`))) await wait(POLL_INTERVAL_MS);
  await printUrlAndAccount(appOrigin);
}

const isReachable = (origin: string) =>
  fetch(`${origin}/status`).then(
    () => true,
    () => false,
  );

async function serveBuild(): Promise<void> {
  // Check this first, because the build takes a while.
  const freePort = await findFreePort(defaultPort);
  if (freePort !== defaultPort) {
    console.error(`Port ${defaultPort} is already in use. If QIV Watch isn't running yet, write this line into .env.local:
EXPO_PUBLIC_CLOUD_HOST=${cloudHost.hostname}:${freePort}`);
    process.exit(1);
  }
  const { appFolder, buildApp } = await import('./buildApp');
  buildApp();
  await startLocalCloud(defaultPort, { appFolder });
  await printUrlAndAccount(`http://localhost:${defaultPort}`);
}

(isDevelopment ? startDevelopmentServer() : serveBuild()).catch((error) => {
  console.error(error);
  process.exit(1);
});
