import { isRunning } from '../activities';
import type { ScreenLife } from './followLink';
import type { TransferJob } from './TransferJob';
import { TransferRun } from './TransferRun';
import type { TransferEnd, TransferState } from './TransferState';

/** Brings files to the watch for a screen. The whole app sends one at a time. */
export class WatchTransfer {
  private run: TransferRun | undefined;

  constructor(
    screen: ScreenLife,
    private readonly show: (state: TransferState) => void,
  ) {
    screen.untilClosed(() => this.stop());
  }

  /** Resolves when it is clear whether the watch has the file. `TRANSFER_PROBLEMS` has the texts for what can go wrong. */
  async send(job: TransferJob): Promise<TransferEnd> {
    this.stop();
    if (isRunning('transfer')) return 'busy';
    this.run = new TransferRun(job, this.show);
    return this.run.outcome;
  }

  /** Takes no further step. A file that is on its way still arrives. */
  stop(): void {
    this.run?.leave();
  }

  /** For a file that the watch has been told to forget: another one may follow at once. */
  drop(): void {
    this.stop();
    this.run?.close();
  }
}
