import { appLogFolder, logFileName } from './logFolders';
import type { Simulation } from './Simulation';

const PAUSE = 2000;

/** The file of the app's log lines. They are written in batches, because there are many. */
export class AppLog {
  private lines = '';

  constructor(private readonly simulation: Simulation) {}

  add(tag: string, message: string): void {
    const { clock } = this.simulation.around;
    if (!this.lines) clock.setTimeout(() => this.write(), PAUSE);
    this.lines += `${new Date(clock.now()).toISOString()} ${tag}: ${message}\n`;
  }

  private write(): void {
    const { kind, around } = this.simulation;
    const { files, clock } = around;
    const path = `${appLogFolder(kind, files)}/${logFileName(clock.now())}`;
    const lines = this.lines;
    this.lines = '';
    // A log that cannot be written must not stop the app.
    files.append(path, lines).catch(() => undefined);
  }
}
