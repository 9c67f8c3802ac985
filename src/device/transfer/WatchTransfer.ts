import { isActivityRunning } from '../activities';
import type { ScreenLifecycle } from './onConnectionLost';
import type { TransferJob } from './TransferJob';
import { TransferRun } from './TransferRun';
import type { TransferResult, TransferState } from './TransferState';

/** Brings files to the watch for a screen. The whole app sends one at a time. */
export class WatchTransfer {
  private currentRun: TransferRun | undefined;

  constructor(
    screen: ScreenLifecycle,
    private readonly onStateChange: (state: TransferState) => void,
  ) {
    screen.addCleanup(() => this.currentRun?.cancelUnlessStarted());
  }

  /**
   * Resolves when it is clear whether the watch has the file, also when the screen has gone meanwhile.
   * `TRANSFER_PROBLEMS` has the texts for what can go wrong.
   */
  async send(job: TransferJob): Promise<TransferResult> {
    this.currentRun?.cancelUnlessStarted();
    if (isActivityRunning('transfer')) return 'busy';
    const run = new TransferRun(job);
    run.store.subscribe(this.onStateChange);
    run.onMount();
    this.currentRun = run;
    return run.resultPromise;
  }

  /** For a file that the watch has been told to forget: another one may follow at once. */
  cancel(): void {
    this.currentRun?.finish('stopped');
  }
}
