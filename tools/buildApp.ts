import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { readSettings, runExpo } from './expo';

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
export function buildApp(project = projectFolder, folder = appFolder): void {
  if (isNew(project, folder)) return;
  console.log('Building the app …');
  exportWeb(project, folder);
  saveSettingsHash(project, folder);
}

/** The bundles for Android and iOS, as plain JavaScript. */
export const phonesFolder = join(projectFolder, 'dist/plainPhones');

/** Builds them unless nothing has changed since the last time. */
export function buildPhones(): void {
  if (isNew(projectFolder, phonesFolder)) return;
  console.log('Building the app for phones …');
  const platforms = ['--platform', 'android', '--platform', 'ios'];
  const plain = ['--no-bytecode', '--no-minify'];
  runExpo(projectFolder, ['export', ...platforms, ...plain, '--output-dir', phonesFolder]);
  saveSettingsHash(projectFolder, phonesFolder);
}

/** Whether the folder has a build of the present code with the present settings. */
function isNew(project: string, folder: string): boolean {
  const hashFile = settingsHashFile(folder);
  if (!existsSync(hashFile) || readFileSync(hashFile, 'utf8') !== hashSettings(project)) return false;
  return lastChange(hashFile) > Math.max(...sources.map((source) => lastChange(join(project, source))));
}

/** The last file of each build, because Expo empties the folder before it builds. */
const settingsHashFile = (folder: string) => join(folder, 'settings.sha256');

function saveSettingsHash(project: string, folder: string): void {
  writeFileSync(settingsHashFile(folder), hashSettings(project));
}

/** Only these settings get into the code of the app. */
function hashSettings(project: string): string {
  const settings = Object.entries(readSettings(project)).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
  return createHash('sha256').update(JSON.stringify(settings.sort())).digest('hex');
}

export function exportWeb(project: string, folder: string): void {
  runExpo(project, ['export', '--platform', 'web', '--output-dir', folder]);
}
