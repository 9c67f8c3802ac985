import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { runExpo } from './expo';

export const projectFolder = join(__dirname, '..');

/** Somewhere else, for instance, while another copy is being served. */
export const appFolder = process.env.APP_FOLDER ?? join(projectFolder, 'dist/web');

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
  if (isNew(join(appFolder, 'index.html'))) return;
  console.log('Building the app …');
  exportWeb(projectFolder, appFolder);
}

/** The bundles for Android and iOS, as plain JavaScript. */
export const phonesFolder = join(projectFolder, 'dist/plainPhones');

/** Builds them unless nothing has changed since the last time. */
export function buildPhones(): void {
  if (isNew(join(phonesFolder, 'metadata.json'))) return;
  console.log('Building the app for phones …');
  const platforms = ['--platform', 'android', '--platform', 'ios'];
  const plain = ['--no-bytecode', '--no-minify'];
  runExpo(projectFolder, ['export', ...platforms, ...plain, '--output-dir', phonesFolder]);
}

function isNew(built: string): boolean {
  return lastChange(built) > Math.max(...sources.map((source) => lastChange(join(projectFolder, source))));
}

export function exportWeb(project: string, folder: string): void {
  runExpo(project, ['export', '--platform', 'web', '--output-dir', folder]);
}
