import type { Clock } from '../../src/platform/clock';

/** A task that takes time and can be cancelled. Everything that waits in it then fails with the same reason. */
export class CancellableTask {
  private readonly cancelHandlers = new Set<(reason: unknown) => void>();
  private cancelReason: unknown;
  isCancelled = false;

  constructor(private readonly clock: Clock) {}

  /** Waits until `subscribe` calls `onResult`. `subscribe` returns a function that cleans up afterwards. */
  waitFor<Result>(subscribe: (onResult: (result: Result) => void) => () => void): Promise<Result> {
    return new Promise((resolve, reject) => {
      if (this.isCancelled) {
        reject(this.cancelReason);
        return;
      }
      const cancelWait = (reason: unknown) => {
        cleanUp();
        reject(reason);
      };
      const cleanUp = subscribe((result) => {
        this.cancelHandlers.delete(cancelWait);
        cleanUp();
        resolve(result);
      });
      this.cancelHandlers.add(cancelWait);
    });
  }

  wait(ms: number): Promise<void> {
    return this.waitFor((onResult) => {
      const timer = this.clock.setTimeout(onResult, ms);
      return () => this.clock.clearTimeout(timer);
    });
  }

  cancel(reason: unknown): void {
    if (this.isCancelled) return;
    this.isCancelled = true;
    this.cancelReason = reason;
    for (const cancelWait of this.cancelHandlers) cancelWait(reason);
    this.cancelHandlers.clear();
  }
}
