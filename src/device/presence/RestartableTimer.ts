import type { Clock, Timer } from '../../platform/clock';

/** A timer with a fixed delay. Starting it again replaces the pending action. */
export class RestartableTimer {
  private pendingTask: { timer: Timer; action: () => void } | undefined;

  constructor(
    private readonly clock: Clock,
    private readonly delayMs: number,
  ) {}

  start(action: () => void): void {
    this.stop();
    const timer = this.clock.setTimeout(() => {
      this.pendingTask = undefined;
      action();
    }, this.delayMs);
    this.pendingTask = { timer, action };
  }

  /** Starts the delay again, if an action is pending. */
  restart(): void {
    if (this.pendingTask) this.start(this.pendingTask.action);
  }

  /** Cancels the pending action. */
  stop(): void {
    if (this.pendingTask) this.clock.clearTimeout(this.pendingTask.timer);
    this.pendingTask = undefined;
  }
}
