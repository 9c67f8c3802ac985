/*
 * Enforces the order of the source folders by reading import paths as text, without running the
 * modules. All paths are listed once at load, relative to the project folder and with forward
 * slashes. floorOf turns a path into its position in the list, and the first test compares the
 * position of each file with those of its imports. The second test uses the same paths to find
 * names that clash when case is ignored.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { sep } from 'node:path';
import { dirname, join } from 'node:path/posix';
import { projectFolder } from './buildApp';

/** The house from its ground up: each folder may import only from those above it in this list. */
const floors = [
  'src/i18n',
  'src/platform',
  'src/cloud',
  'src/device',
  'src/app/theme',
  'src/app/context',
  'src/app/widgets',
  'src/app/navigation',
  'src/account',
  'src/binding',
  'src/stats',
  'src/workout',
  'src/records',
  'src/health',
  'src/profile',
  'src/dials',
  'src/help',
  'src/settings/switches',
  'src/settings/notify',
  'src/settings/tools',
  'src/settings/device',
  'src/home',
  'src/root',
  'tools/pictures',
  'sim',
  'tools',
  'e2e',
  'tools/bench',
];

/** Beside the tests, the one door through which the app reaches the simulated phone. */
const mayImportAnything = /\.test\.tsx?$|^src\/platform\/native\/modules\.ts$/;

function floorOf(path: string): number {
  // The slash keeps src/workout from matching a folder whose name merely begins the same way.
  const ways = floors.filter((folder) => path.startsWith(`${folder}/`));
  // The longest match wins: tools/pictures/picture.ts lies in both tools and tools/pictures and
  // gets the position of the latter. Without a match the result is -1.
  return floors.indexOf(ways.sort((one, other) => other.length - one.length)[0] ?? '');
}

const paths = ['src', 'sim', 'tools', 'e2e'].flatMap((house) =>
  readdirSync(join(projectFolder, house), { recursive: true }).map((path) =>
    `${house}/${path}`.replaceAll(sep, '/'),
  ),
);
const files = paths.filter((path) => /\.tsx?$/.test(path) && !mayImportAnything.test(path));

function importsOf(path: string): string[] {
  const code = readFileSync(join(projectFolder, path), 'utf8');
  // Only relative paths in single quotes count, so packages are left out.
  const found = code.matchAll(/\b(?:from|import|require)\s*\(?\s*'(\.[^']+)'/g);
  return [...found].map(([, target = '']) => join(dirname(path), target));
}

it('has a floor for each folder, and no import that leads down the house', () => {
  expect(files.filter((path) => floorOf(path) < 0)).toEqual([]);
  const down = files.flatMap((path) =>
    importsOf(path)
      .filter((target) => floorOf(target) > floorOf(path))
      .map((target) => `${path} imports ${target}`),
  );
  expect(down).toEqual([]);
});

it('has no two modules that are one where the letter case of a name does not count', () => {
  // The Set merges files that differ only in their extension, which would otherwise be reported as
  // clashes.
  const modules = [...new Set(paths.map((path) => path.replace(/\.\w+$/, '')))];
  const known = modules.map((name) => name.toLowerCase());
  expect(modules.filter((name, index) => known.indexOf(name.toLowerCase()) !== index)).toEqual([]);
});
