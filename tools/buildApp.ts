import { execFileSync } from 'node:child_process';
import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';

export const projectFolder = join(__dirname, '..');

/** Somewhere else, for instance, while another copy is being served. */
export const appFolder = process.env.APP_FOLDER ?? join(projectFolder, 'dist');

const sources = [
  'src',
  'sim',
  'res',
  'public',
  'index.tsx',
  'app.json',
  'babel.config.js',
  'metro.config.js',
  'package-lock.json',
  '.env',
  '.env.local',
];

/** A folder is as new as the newest thing in it; its own time tells of what was deleted. */
function lastChange(path: string): number {
  const { mtimeMs, isDirectory } = describe(path);
  if (!isDirectory) return mtimeMs;
  return Math.max(mtimeMs, ...readdirSync(path).map((name) => lastChange(join(path, name))));
}

function describe(path: string) {
  const found = statSync(path, { throwIfNoEntry: false });
  return { mtimeMs: found?.mtimeMs ?? 0, isDirectory: found?.isDirectory() ?? false };
}

/** Builds the app for browsers, unless nothing has changed since the last time. */
export function buildApp(): void {
  const built = lastChange(join(appFolder, 'index.html'));
  const changed = Math.max(...sources.map((source) => lastChange(join(projectFolder, source))));
  if (built > changed) return;
  console.log('Building the app …');
  exportWeb(projectFolder, appFolder);
}

export function exportWeb(project: string, folder: string): void {
  execFileSync('npx', ['expo', 'export', '--platform', 'web', '--output-dir', folder], {
    cwd: project,
    env: { ...process.env, EXPO_OFFLINE: '1' },
    stdio: ['ignore', 'ignore', 'inherit'],
  });
}
