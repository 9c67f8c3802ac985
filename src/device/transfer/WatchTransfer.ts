import { isActivityRunning } from '../activities';
import type { ScreenLife } from './onConnectionLost';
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
    screen.addCleanup(() => this.run?.leave());
  }

  /**
   * Resolves when it is clear whether the watch has the file, also when the screen has gone meanwhile.
   * `TRANSFER_PROBLEMS` has the texts for what can go wrong.
   */
  async send(job: TransferJob): Promise<TransferEnd> {
    this.run?.leave();
    if (isActivityRunning('transfer')) return 'busy';
    const run = new TransferRun(job);
    run.store.subscribe(this.show);
    run.onMount();
    this.run = run;
    return run.outcome;
  }

  /** For a file that the watch has been told to forget: another one may follow at once. */
  drop(): void {
    this.run?.finish('stopped');
  }
}
