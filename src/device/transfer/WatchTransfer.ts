import type { ScreenLife } from './followLink';
import type { TransferJob } from './TransferJob';
import { TransferRun } from './TransferRun';
import type { TransferEnd, TransferState } from './TransferState';

/** Brings files to the watch for a screen, one at a time, and ends with it. */
export class WatchTransfer {
  private run: TransferRun | undefined;

  constructor(
    private readonly screen: ScreenLife,
    private readonly show: (state: TransferState) => void,
  ) {
    screen.untilClosed(() => this.stop());
  }

  /** Resolves when it is clear whether the watch has the file. `TRANSFER_PROBLEMS` has the texts for what can go wrong. */
  send(job: TransferJob): Promise<TransferEnd> {
    this.stop();
    this.run = new TransferRun(this.screen, job, this.show);
    return this.run.outcome;
  }

  /** Takes no further step. A file that is on its way still arrives. */
  stop(): void {
    this.run?.finish('stopped');
  }
}
