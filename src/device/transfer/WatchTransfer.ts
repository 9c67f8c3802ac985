import { isActivityRunning } from '../activities';
import type { ScreenLifecycle } from './onConnectionLost';
import type { TransferJob } from './TransferJob';
import { TransferRun } from './TransferRun';
import type { TransferResult, TransferState } from './TransferState';

/** Sends files to the watch for a screen. Only one transfer can run in the whole app. */
export class WatchTransfer {
  private currentRun: TransferRun | undefined;

  constructor(
    screen: ScreenLifecycle,
    private readonly onStateChange: (state: TransferState) => void,
  ) {
    screen.addCleanup(() => this.currentRun?.cancelUnlessStarted());
  }

  /**
   * Sends a file. The promise resolves when the transfer has ended, even if the screen has been closed.
   * `TRANSFER_FAILURE_KEYS` has the error messages.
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

  /** Call this after the watch has been told to discard the file. Another transfer can then start at once. */
  cancel(): void {
    this.currentRun?.finish('stopped');
  }
}
