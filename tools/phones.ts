import { spawnSync } from 'node:child_process';
import { getExpoProgramPath } from './expo';

/** Bundles the app for Android and iOS, as for a release. */
const options = ['--platform', 'android', '--platform', 'ios', '--output-dir', 'dist/phones'];
const args = [getExpoProgramPath('cli'), 'export', ...options, ...process.argv.slice(2)];
const env = { ...process.env, EXPO_OFFLINE: '1' };
process.exitCode = spawnSync(process.execPath, args, { env, stdio: 'inherit' }).status ?? 1;
