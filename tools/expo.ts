import { execFileSync } from 'node:child_process';
import { parseProjectEnv } from '@expo/env';

export type ExpoProgram = 'cli' | 'autolinking';

/** Returns the path of an Expo program, which Node.js can run directly. On Windows, `npx` would need a shell. */
export const getExpoProgramPath = (name: ExpoProgram) => require.resolve(`expo/bin/${name}`);

/**
 * Returns the settings for everything that runs on the developer's machine. Release builds don't use this function.
 * Expo reads their settings itself, also from `.env.production.local`.
 */
export function readSettings(project: string): NodeJS.ProcessEnv {
  const { env } = parseProjectEnv(project, { mode: 'development', silent: true });
  return { ...env, ...process.env };
}

/** Runs Expo's command line offline, and only prints errors. */
export function runExpo(project: string, args: string[]): void {
  execFileSync(process.execPath, [getExpoProgramPath('cli'), ...args], {
    cwd: project,
    // Without EXPO_NO_DOTENV, Expo would add the settings of release builds.
    env: { ...readSettings(project), EXPO_OFFLINE: '1', EXPO_NO_DOTENV: '1' },
    stdio: ['ignore', 'ignore', 'inherit'],
  });
}
