import { deleteOldLogs, getAppLogFolder, getLogFileName } from './logFolders';
import type { Simulation } from './Simulation';

const WRITE_DELAY_MS = 2000;

/** The file of the app's log lines. They are written in batches, because there are many. */
export class AppLog {
  private pendingLines = '';
  /** The one that was written last. */
  private lastFileName = '';

  constructor(private readonly simulation: Simulation) {}

  addLine(tag: string, message: string): void {
    const { clock } = this.simulation.environment;
    if (!this.pendingLines) {
      // A log that cannot be written must not stop the app.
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
    if (fileName !== this.lastFileName) await deleteOldLogs(files, folder, clock.now());
    this.lastFileName = fileName;
  }
}
