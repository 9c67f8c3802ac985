import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

const missing = `The browser journeys need Chromium, and there is none on the PATH. Install it with

  sudo apt-get install chromium      (Debian, Ubuntu)
  brew install --cask chromium       (macOS)

or run everything else with "npx jest --selectProjects app server".`;

export function findChromium(): string {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const found = folders.flatMap((folder: string) => names.map((name) => join(folder, name))).find(isProgram);
  if (!found) throw new Error(missing);
  return found;
}

function isProgram(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
