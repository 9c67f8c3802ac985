import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { readSettings, runExpo } from './expo';

export const projectFolder = join(__dirname, '..');

/**
 * The folder of the built app. Set APP_FOLDER to build somewhere else, for example while another build is being served.
 */
export const appFolder = process.env.APP_FOLDER ?? join(projectFolder, 'dist/web');

const sourcePaths = [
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

/** Returns the time of the latest change in a file or folder. Deleting a file counts as a change of its folder. */
function getLastChangeTime(path: string): number {
  const { mtimeMs, isDirectory } = getFileInfo(path);
  if (!isDirectory) return mtimeMs;
  return Math.max(mtimeMs, ...readdirSync(path).map((name) => getLastChangeTime(join(path, name))));
}

function getFileInfo(path: string) {
  const stats = statSync(path, { throwIfNoEntry: false });
  return { mtimeMs: stats?.mtimeMs ?? 0, isDirectory: stats?.isDirectory() ?? false };
}

/** Builds the app for browsers, unless nothing has changed since the last build. */
export function buildApp(project = projectFolder, outputFolder = appFolder): void {
  if (isUpToDate(project, outputFolder)) return;
  console.log('Building the app …');
  exportWebApp(project, outputFolder);
  saveSettingsHash(project, outputFolder);
}

/** The folder of the bundles for Android and iOS, which are readable JavaScript. */
export const phoneBundlesFolder = join(projectFolder, 'dist/plainPhones');

/** Builds the bundles for Android and iOS, unless nothing has changed since the last build. */
export function buildPhoneBundles(): void {
  if (isUpToDate(projectFolder, phoneBundlesFolder)) return;
  console.log('Building the app for phones …');
  const platformOptions = ['--platform', 'android', '--platform', 'ios'];
  const readableCodeOptions = ['--no-bytecode', '--no-minify'];
  runExpo(projectFolder, [
    'export',
    ...platformOptions,
    ...readableCodeOptions,
    '--output-dir',
    phoneBundlesFolder,
  ]);
  saveSettingsHash(projectFolder, phoneBundlesFolder);
}

/** Returns whether the folder has a build of the current code with the current settings. */
function isUpToDate(project: string, outputFolder: string): boolean {
  const hashFile = getSettingsHashPath(outputFolder);
  if (!existsSync(hashFile) || readFileSync(hashFile, 'utf8') !== hashSettings(project)) return false;
  return (
    getLastChangeTime(hashFile) >
    Math.max(...sourcePaths.map((source) => getLastChangeTime(join(project, source))))
  );
}

/**
 * Returns the path of a file that is written at the end of each build. It is missing if the last build failed, because
 * Expo empties the folder first.
 */
const getSettingsHashPath = (outputFolder: string) => join(outputFolder, 'settings.sha256');

function saveSettingsHash(project: string, outputFolder: string): void {
  writeFileSync(getSettingsHashPath(outputFolder), hashSettings(project));
}

/** Returns a hash of the settings that are inserted into the app's code. */
function hashSettings(project: string): string {
  const settings = Object.entries(readSettings(project)).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
  return createHash('sha256').update(JSON.stringify(settings.sort())).digest('hex');
}

export function exportWebApp(project: string, outputFolder: string): void {
  runExpo(project, ['export', '--platform', 'web', '--output-dir', outputFolder]);
}
