import { accessSync, constants, existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const programNames = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
const macPath = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome';

/**
 * Environment variables with the folders of programs on Windows. Chrome and Edge are installed there, either for all
 * users or for one.
 */
const windowsFolderVariables = ['PROGRAMFILES', 'PROGRAMFILES(X86)', 'LOCALAPPDATA'];
const windowsProgramPaths = ['Google/Chrome/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe'];

/** The folder of the browser that npm installs on Linux. */
const cacheFolder = join(__dirname, '../node_modules/.cache/chromium');

const notInstalledMessage = `The end-to-end tests need Chromium or Chrome, and neither is installed. Install one of them, or run
everything else with "npx jest --selectProjects app server".`;

/** Returns the path of the installed browser. If there is none, unpacks the one from npm. */
export async function findOrUnpackChromium(): Promise<string> {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const unixPaths = folders.flatMap((folder: string) => programNames.map((name) => join(folder, name)));
  const windowsCandidates = windowsProgramPaths.flatMap((name) =>
    windowsFolderVariables.map((variable) => join(process.env[variable] ?? '/', name)),
  );
  const program = [...unixPaths, macPath, ...windowsCandidates].find(isExecutable);
  if (program) return program;
  if (process.platform !== 'linux' || process.arch !== 'x64') throw new Error(notInstalledMessage);
  return unpackChromium();
}

async function unpackChromium(): Promise<string> {
  const completionMarker = join(cacheFolder, 'whole');
  if (!existsSync(completionMarker)) rmSync(cacheFolder, { recursive: true, force: true });
  mkdirSync(cacheFolder, { recursive: true });

  const { TMPDIR, AWS_LAMBDA_JS_RUNTIME } = process.env;
  // The package unpacks the browser into TMPDIR. It adds libraries that some machines lack, but only if it seems to run
  // on AWS Lambda.
  Object.assign(process.env, { TMPDIR: cacheFolder, AWS_LAMBDA_JS_RUNTIME: 'nodejs20.x' });
  try {
    const { default: chromium } = await import('@sparticuz/chromium');
    const path = await chromium.executablePath();
    if (!existsSync(completionMarker)) setFontsFolder(join(cacheFolder, 'fonts/fonts.conf'));
    writeFileSync(completionMarker, '');
    return path;
  } finally {
    restoreEnvironment({ TMPDIR, AWS_LAMBDA_JS_RUNTIME });
  }
}

/** Replaces the default folder for temporary files in the settings for fonts. */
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
