import { accessSync, constants, existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const programNames = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
const macPath = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome';

/** Windows has Edge, too. Both may be there for all users or for one. */
const windowsFolderVariables = ['PROGRAMFILES', 'PROGRAMFILES(X86)', 'LOCALAPPDATA'];
const windowsProgramPaths = ['Google/Chrome/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe'];

/** Where the browser lies that npm brings for Linux. */
const cacheFolder = join(__dirname, '../node_modules/.cache/chromium');

const missingMessage = `The browser journeys need Chromium or Chrome, and there is none on this machine. Install one, or run
everything else with "npx jest --selectProjects app server".`;

/** The machine's own browser, or else the one that npm has brought. */
export async function findChromium(): Promise<string> {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const unixPaths = folders.flatMap((folder: string) => programNames.map((name) => join(folder, name)));
  const windowsCandidates = windowsProgramPaths.flatMap((name) =>
    windowsFolderVariables.map((variable) => join(process.env[variable] ?? '/', name)),
  );
  const program = [...unixPaths, macPath, ...windowsCandidates].find(isExecutable);
  if (program) return program;
  if (process.platform !== 'linux' || process.arch !== 'x64') throw new Error(missingMessage);
  return unpackChromium();
}

async function unpackChromium(): Promise<string> {
  const completedFile = join(cacheFolder, 'whole');
  if (!existsSync(completedFile)) rmSync(cacheFolder, { recursive: true, force: true });
  mkdirSync(cacheFolder, { recursive: true });

  const { TMPDIR, AWS_LAMBDA_JS_RUNTIME } = process.env;
  // It unpacks into the folder for temporary files, and only there brings the libraries that a bare machine lacks.
  Object.assign(process.env, { TMPDIR: cacheFolder, AWS_LAMBDA_JS_RUNTIME: 'nodejs20.x' });
  try {
    const { default: chromium } = await import('@sparticuz/chromium');
    const path = await chromium.executablePath();
    if (!existsSync(completedFile)) setFontsFolder(join(cacheFolder, 'fonts/fonts.conf'));
    writeFileSync(completedFile, '');
    return path;
  } finally {
    restoreEnvironment({ TMPDIR, AWS_LAMBDA_JS_RUNTIME });
  }
}

/** It names its fonts by the usual folder for temporary files. */
function setFontsFolder(configFile: string): void {
  writeFileSync(configFile, readFileSync(configFile, 'utf8').replaceAll('/tmp', cacheFolder));
}

function restoreEnvironment(variables: Record<string, string | undefined>): void {
  for (const [name, value] of Object.entries(variables)) {
    if (value === undefined) delete process.env[name];
    else process.env[name] = value;
  }
}

function isExecutable(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
