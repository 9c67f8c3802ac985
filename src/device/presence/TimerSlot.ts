import type { Clock, Timer } from '../../platform/clock';

/** Room for one timer: a new one takes the place of the one that waits. */
export class TimerSlot {
  private waiting: { timer: Timer; action: () => void } | undefined;

  constructor(
    private readonly clock: Clock,
    private readonly ms: number,
  ) {}

  start(action: () => void): void {
    this.stop();
    const timer = this.clock.setTimeout(() => {
      this.waiting = undefined;
      action();
    }, this.ms);
    this.waiting = { timer, action };
  }

  /** What waits has its full time anew. */
  restart(): void {
    if (this.waiting) this.start(this.waiting.action);
  }

  /** Whether there was a timer to stop. */
  stop(): boolean {
    if (!this.waiting) return false;
    this.clock.clearTimeout(this.waiting.timer);
    this.waiting = undefined;
    return true;
  }
}
