import type { Clock, Timer } from '../../platform/clock';

/** Room for one timer: a new one takes the place of the one that waits. */
export class TimerSlot {
  private waiting: Timer | undefined;

  constructor(
    private readonly clock: Clock,
    private readonly ms: number,
  ) {}

  start(action: () => void): void {
    this.stop();
    this.waiting = this.clock.setTimeout(() => {
      this.waiting = undefined;
      action();
    }, this.ms);
  }

  /** Whether there was a timer to stop. */
  stop(): boolean {
    if (this.waiting === undefined) return false;
    this.clock.clearTimeout(this.waiting);
    this.waiting = undefined;
    return true;
  }
}
