/*
 * Checks when buildApp builds again and which settings it uses. Each test gets its own temporary
 * project, whose fake configuration writes the tested host into the built page, so reading that
 * page shows which settings the latest build had. The project has none of the source paths that
 * buildApp checks, so only the hash of the settings decides whether a build is repeated.
 */
import { mkdtempSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildApp } from './buildApp';

let project: string;

beforeEach(() => {
  project = mkdtempSync(join(tmpdir(), 'qiv-watch-build-'));
  writeFileSync(join(project, 'package.json'), '{ "name": "tested" }');
  // Replaces the long build: as soon as Expo has read the settings, the host in them becomes the built page.
  writeFileSync(
    join(project, 'app.config.js'),
    `module.exports = () => {
      const host = process.env.EXPO_PUBLIC_TESTED_HOST;
      if (!host) return { platforms: ['web'], sdkVersion: '57.0.0' };
      const { mkdirSync, writeFileSync } = require('node:fs');
      mkdirSync('dist', { recursive: true });
      writeFileSync('dist/index.html', host);
      process.exit();
    };`,
  );
  writeFileSync(join(project, '.env'), 'EXPO_PUBLIC_TESTED_HOST=default');
  jest.spyOn(console, 'log').mockImplementation();
});

afterEach(() => rmSync(project, { recursive: true }));

function buildAndReadHost(): string {
  buildApp(project, join(project, 'dist'));
  return readFileSync(join(project, 'dist/index.html'), 'utf8');
}

it('builds for the host in the development settings, and again if they change', () => {
  const localFile = join(project, '.env.local');
  // This file is for releases, so its host must not appear in any of the builds below.
  writeFileSync(join(project, '.env.production.local'), 'EXPO_PUBLIC_TESTED_HOST=release');
  expect(buildAndReadHost()).toBe('default');

  writeFileSync(localFile, 'EXPO_PUBLIC_TESTED_HOST=local');
  // If a file was copied from elsewhere, it may be older than the build.
  utimesSync(localFile, 0, 0);
  expect(buildAndReadHost()).toBe('local');

  rmSync(localFile);
  expect(buildAndReadHost()).toBe('default');
});

it('keeps the build if only the settings for releases change', () => {
  buildAndReadHost();
  // Marks the existing page. Another build would overwrite the mark with the host.
  writeFileSync(join(project, 'dist/index.html'), 'kept');
  writeFileSync(join(project, '.env.production.local'), 'EXPO_PUBLIC_TESTED_HOST=release');
  expect(buildAndReadHost()).toBe('kept');
});
