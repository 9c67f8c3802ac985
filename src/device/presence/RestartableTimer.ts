import type { Clock, Timer } from '../../platform/clock';

/** A timer with a fixed delay. Starting it again replaces the pending action. */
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

  /** Starts the delay again, if an action is pending. */
  restart(): void {
    if (this.pending) this.start(this.pending.action);
  }

  /** Cancels the pending action. Returns whether there was one. */
  stop(): boolean {
    if (!this.pending) return false;
    this.clock.clearTimeout(this.pending.timer);
    this.pending = undefined;
    return true;
  }
}
