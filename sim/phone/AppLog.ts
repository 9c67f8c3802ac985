import { getUrlParameter } from './getUrlParameter';
import { deleteExpiredLogs, getAppLogFolder, getLogFileName } from './logFolders';
import type { Simulation } from './Simulation';

const WRITE_DELAY_MS = 2000;

/**
 * Writes the app's log to a file. Lines are collected and written together, because there are many. With "?log=1" in the
 * URL, the browser's console shows them, too.
 */
export class AppLog {
  private pendingLines = '';
  /** Name of the file that was written last. */
  private lastFileName = '';
  private readonly isShownInConsole = getUrlParameter('log') === '1';

  constructor(private readonly simulation: Simulation) {}

  addLine(tag: string, message: string): void {
    if (this.isShownInConsole) console.log(`${tag}: ${message}`);
    const { clock } = this.simulation.environment;
    if (!this.pendingLines) {
      // If the log can't be written, the app must continue.
      clock.setTimeout(() => this.writePendingLines().catch(() => undefined), WRITE_DELAY_MS);
    }
    this.pendingLines += `${new Date(clock.now()).toISOString()} ${tag}: ${message}\n`;
  }

  private async writePendingLines(): Promise<void> {
    const { os, environment } = this.simulation;
    const { files, clock } = environment;
    const folder = getAppLogFolder(os, files);
    const fileName = getLogFileName(clock.now());
    const lines = this.pendingLines;
    this.pendingLines = '';
    await files.append(`${folder}/${fileName}`, lines);
    if (fileName !== this.lastFileName) await deleteExpiredLogs(files, folder, clock.now());
    this.lastFileName = fileName;
  }
}
