import { execFileSync } from 'node:child_process';
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { projectFolder } from './buildApp';
import { type ExpoProgram, getExpoProgramPath } from './expo';

/**
 * Writes the pages with the licences of everything that the Android and iOS apps contain. Run it after the libraries
 * have changed: `npx tsx tools/licences.ts`
 */
const pageFiles = { android: 'OpenSourceLicence_Android.html', ios: 'OpenSourceLicence_IOS.html' } as const;
type Platform = keyof typeof pageFiles;

const iconSetNames = {
  'material-symbols.txt': 'Material Symbols (pictures)',
  'material-design-icons.txt': 'Material Design Icons (pictures)',
  'simple-icons.txt': 'Simple Icons (pictures)',
};

interface Licence {
  name: string;
  text: string;
}

const getPackageFolder = (name: string) => join(projectFolder, 'node_modules', name);

function runExpoProgram(program: ExpoProgram, ...args: string[]): string {
  return execFileSync(process.execPath, [getExpoProgramPath(program), ...args], {
    cwd: projectFolder,
    env: { ...process.env, EXPO_OFFLINE: '1' },
    stdio: ['ignore', 'pipe', 'ignore'],
    encoding: 'utf8',
    maxBuffer: 2 ** 28,
  });
}

/** Returns the folders of the libraries whose code is in the bundle. */
function getBundledPackageFolders(platform: Platform): string[] {
  const outputFolder = mkdtempSync(join(tmpdir(), 'licences-'));
  runExpoProgram(
    'cli',
    'export',
    '--platform',
    platform,
    '--source-maps',
    '--no-bytecode',
    '--output-dir',
    outputFolder,
  );
  const scriptsFolder = join(outputFolder, '_expo/static/js', platform);
  const sources = readdirSync(scriptsFolder)
    .filter((name) => name.endsWith('.map'))
    .flatMap((name) => JSON.parse(readFileSync(join(scriptsFolder, name), 'utf8')).sources as string[]);
  rmSync(outputFolder, { recursive: true });
  return sources.flatMap((source) => {
    const packageFolder = source.match(/^.*\/node_modules\/(@[^/]+\/)?[^/]+/)?.[0];
    return packageFolder ? join(projectFolder, packageFolder) : [];
  });
}

/** Returns the folders of the libraries with native code, which is linked into the Android and iOS projects. */
function getNativePackageFolders(platform: Platform): string[] {
  const runAutolinking = (command: string) =>
    JSON.parse(runExpoProgram('autolinking', command, '--platform', platform, '--json'));
  const expoModules: { packageName: string }[] = runAutolinking('resolve').modules;
  const otherModules: object = runAutolinking('react-native-config').dependencies;
  return [...expoModules.map(({ packageName }) => packageName), ...Object.keys(otherModules)].map(
    getPackageFolder,
  );
}

function readLicence(folder: string): Licence {
  const { name, version, repository } = JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));
  const files = readdirSync(folder, { withFileTypes: true })
    .filter((entry) => entry.isFile() && /^(licen[cs]e|notice)/i.test(entry.name))
    .map((entry) => entry.name);
  if (files.length > 0) {
    const text = files.map((file) => readFileSync(join(folder, file), 'utf8').trim()).join('\n\n');
    return { name: `${name} ${version}`, text };
  }
  // Some small packages of React Native don't contain its licence.
  if (!repository.url.includes('github.com/react/'))
    throw new Error(`The package ${name} contains no licence.`);
  return { name: `${name} ${version}`, text: readLicence(getPackageFolder('react-native')).text };
}

/** Joins the lines of each paragraph, because the phone breaks them itself. Lists keep their lines. */
const joinParagraphLines = (text: string) =>
  text.replace(/(.{45,}[^-])\r?\n[ \t]*(?=\S)(?![-*]|\(?\w{1,2}[.)]\s)/g, '$1 ');

const escapeHtml = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');

/**
 * Returns the HTML page. Libraries with the same licence text are listed together above it. The app opens the page at
 * "#dark" if its theme is dark, because the phone's theme may be different.
 */
function renderPage(licences: Licence[]): string {
  const namesByText = new Map<string, Set<string>>();
  for (const licence of licences) {
    const text = joinParagraphLines(licence.text);
    namesByText.set(text, (namesByText.get(text) ?? new Set()).add(licence.name));
  }
  const sections = [...namesByText].map(
    ([text, names]) => `<h2>${[...names].map(escapeHtml).join('<br>')}</h2>\n<pre>${escapeHtml(text)}</pre>`,
  );
  return `<!doctype html>
<html lang="en" id="dark">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Open Source Licenses</title>
<style>
  :root { background: #fff; color: #2c2f34; }
  :root:target { background: #000; color: #f2f0f4; }
  body { margin: 0; padding: 4px 0 32px; font: 12px/1.5 system-ui, sans-serif; overflow-wrap: anywhere; }
  h2 { margin: 24px 0 8px; font-size: 14px; }
  pre { margin: 0; font: inherit; white-space: pre-wrap; opacity: .7; }
</style>
</head>
<body>
${sections.join('\n')}
</body>
</html>
`;
}

for (const platform of Object.keys(pageFiles) as Platform[]) {
  const folders = new Set([...getBundledPackageFolders(platform), ...getNativePackageFolders(platform)]);
  const libraryLicences = [...folders].map(readLicence).sort((a, b) => a.name.localeCompare(b.name));
  const iconSetLicences = Object.entries(iconSetNames).map(([file, name]) => ({
    name,
    text: readFileSync(join(projectFolder, 'tools/pictures/licences', file), 'utf8').trim(),
  }));
  writeFileSync(
    join(projectFolder, 'res/pages', pageFiles[platform]),
    renderPage([...libraryLicences, ...iconSetLicences]),
  );
  console.log(`${pageFiles[platform]}: ${libraryLicences.length} libraries`);
}
