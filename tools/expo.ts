import { execFileSync } from 'node:child_process';

export type ExpoProgram = 'cli' | 'autolinking';

/** One of Expo's programs, for Node.js itself to run: on Windows none but a shell can start `npx`. */
export const expoProgram = (name: ExpoProgram) => require.resolve(`expo/bin/${name}`);

/** Runs Expo's command line without a network, and shows only what goes wrong. */
export function runExpo(project: string, options: string[]): void {
  execFileSync(process.execPath, [expoProgram('cli'), ...options], {
    cwd: project,
    env: { ...process.env, EXPO_OFFLINE: '1' },
    stdio: ['ignore', 'ignore', 'inherit'],
  });
}
