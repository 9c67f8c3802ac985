/*
 * Tests the dependency direction between folders and the uniqueness of module names. Paths are
 * collected at load and converted to forward slashes, so that the prefixes in the list also match
 * on Windows. For each unrestricted TypeScript file, getImports resolves the relative imports and
 * getLayer ranks both ends. An import is a violation if its target ranks higher than the file
 * itself.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { sep } from 'node:path';
import { dirname, join } from 'node:path/posix';
import { projectFolder } from './buildApp';

/**
 * The layers of the code, from the lowest to the highest. A folder may only import from itself and from folders that
 * come before it in this list.
 */
const layers = [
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
  'src/workoutHistory',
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

/** Tests may import anything, and so may the file that connects the app with the simulated phone. */
const unrestrictedFiles = /\.test\.tsx?$|^src\/platform\/native\/modules\.ts$/;

function getLayer(path: string): number {
  // With the slash, src/workoutHistory/list.ts matches src/workoutHistory but not src/workout.
  const matchingFolders = layers.filter((folder) => path.startsWith(`${folder}/`));
  // Nested folders have their own rank, so the most specific one must come first: a file in
  // tools/bench ranks last, not with tools.
  return layers.indexOf(matchingFolders.sort((a, b) => b.length - a.length)[0] ?? '');
}

const paths = ['src', 'sim', 'tools', 'e2e'].flatMap((topFolder) =>
  readdirSync(join(projectFolder, topFolder), { recursive: true }).map((path) =>
    `${topFolder}/${path}`.replaceAll(sep, '/'),
  ),
);
const files = paths.filter((path) => /\.tsx?$/.test(path) && !unrestrictedFiles.test(path));

function getImports(path: string): string[] {
  const code = readFileSync(join(projectFolder, path), 'utf8');
  const matches = code.matchAll(/\b(?:from|import|require)\s*\(?\s*'(\.[^']+)'/g);
  // The results have no file extension, as in the import itself; getLayer needs only the folders.
  return [...matches].map(([, target = '']) => join(dirname(path), target));
}

it('assigns each file to a layer that only imports from lower ones', () => {
  // This comes first because a file with rank -1 would make every import from a listed folder look
  // like a violation.
  expect(files.filter((path) => getLayer(path) < 0)).toEqual([]);
  const violations = files.flatMap((path) =>
    getImports(path)
      .filter((target) => getLayer(target) > getLayer(path))
      .map((target) => `${path} imports ${target}`),
  );
  expect(violations).toEqual([]);
});

it('has no modules whose names differ only in upper and lower case', () => {
  const moduleNames = [...new Set(paths.map((path) => path.replace(/\.\w+$/, '')))];
  const lowerCaseNames = moduleNames.map((name) => name.toLowerCase());
  // indexOf finds the first equal name, so of Dial and dial in one folder only the second is
  // reported. Both would be the same file on a disk that ignores case.
  expect(moduleNames.filter((name, index) => lowerCaseNames.indexOf(name.toLowerCase()) !== index)).toEqual(
    [],
  );
});
