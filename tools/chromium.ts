import { accessSync, constants, existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
const chromeOnMac = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome';

/** Windows has Edge, too. Both may be there for all users or for one. */
const windowsFolders = ['PROGRAMFILES', 'PROGRAMFILES(X86)', 'LOCALAPPDATA'];
const windowsNames = ['Google/Chrome/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe'];

/** Where the browser lies that npm brings for Linux. */
const folder = join(__dirname, '../node_modules/.cache/chromium');

const missing = `The browser journeys need Chromium or Chrome, and there is none on this machine. Install one, or run
everything else with "npx jest --selectProjects app server".`;

/** The machine's own browser, or else the one that npm has brought. */
export async function findChromium(): Promise<string> {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const places = folders.flatMap((place: string) => names.map((name) => join(place, name)));
  const onWindows = windowsNames.flatMap((name) =>
    windowsFolders.map((place) => join(process.env[place] ?? '/', name)),
  );
  const found = [...places, chromeOnMac, ...onWindows].find(isProgram);
  if (found) return found;
  if (process.platform !== 'linux' || process.arch !== 'x64') throw new Error(missing);
  return unpackChromium();
}

async function unpackChromium(): Promise<string> {
  const whole = join(folder, 'whole');
  if (!existsSync(whole)) rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });

  const { TMPDIR, AWS_LAMBDA_JS_RUNTIME } = process.env;
  // It unpacks into the folder for temporary files, and only there brings the libraries that a bare machine lacks.
  Object.assign(process.env, { TMPDIR: folder, AWS_LAMBDA_JS_RUNTIME: 'nodejs20.x' });
  try {
    const { default: chromium } = await import('@sparticuz/chromium');
    const path = await chromium.executablePath();
    if (!existsSync(whole)) findFontsIn(join(folder, 'fonts/fonts.conf'));
    writeFileSync(whole, '');
    return path;
  } finally {
    restore({ TMPDIR, AWS_LAMBDA_JS_RUNTIME });
  }
}

/** It names its fonts by the usual folder for temporary files. */
function findFontsIn(settings: string): void {
  writeFileSync(settings, readFileSync(settings, 'utf8').replaceAll('/tmp', folder));
}

function restore(settings: Record<string, string | undefined>): void {
  for (const [name, value] of Object.entries(settings)) {
    if (value === undefined) delete process.env[name];
    else process.env[name] = value;
  }
}

function isProgram(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
