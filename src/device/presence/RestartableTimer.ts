import type { Clock, Timer } from '../../platform/clock';

/** Room for one timer: a new one takes the place of the one that waits. */
export class RestartableTimer {
  private pending: { timer: Timer; action: () => void } | undefined;

  constructor(
    private readonly clock: Clock,
    private readonly delayMs: number,
  ) {}

  start(action: () => void): void {
    this.stop();
    const timer = this.clock.setTimeout(() => {
      this.pending = undefined;
      action();
    }, this.delayMs);
    this.pending = { timer, action };
  }

  /** What waits has its full time anew. */
  restart(): void {
    if (this.pending) this.start(this.pending.action);
  }

  /** Whether there was a timer to stop. */
  stop(): boolean {
    if (!this.pending) return false;
    this.clock.clearTimeout(this.pending.timer);
    this.pending = undefined;
    return true;
  }
}
