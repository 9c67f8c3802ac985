import { appLogFolder, logFileName, removeOldLogs } from './logFolders';
import type { Simulation } from './Simulation';

const PAUSE = 2000;

/** The file of the app's log lines. They are written in batches, because there are many. */
export class AppLog {
  private lines = '';
  /** The one that was written last. */
  private file = '';

  constructor(private readonly simulation: Simulation) {}

  add(tag: string, message: string): void {
    const { clock } = this.simulation.around;
    if (!this.lines) {
      // A log that cannot be written must not stop the app.
      clock.setTimeout(() => this.write().catch(() => undefined), PAUSE);
    }
    this.lines += `${new Date(clock.now()).toISOString()} ${tag}: ${message}\n`;
  }

  private async write(): Promise<void> {
    const { kind, around } = this.simulation;
    const { files, clock } = around;
    const folder = appLogFolder(kind, files);
    const file = logFileName(clock.now());
    const lines = this.lines;
    this.lines = '';
    await files.append(`${folder}/${file}`, lines);
    if (file !== this.file) await removeOldLogs(files, folder, clock.now());
    this.file = file;
  }
}
