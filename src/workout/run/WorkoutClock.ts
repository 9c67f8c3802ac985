import type { Clock, Timer } from '../../platform/clock';

interface Task {
  readonly action: () => void;
  readonly ms: number;
  readonly isRepeated: boolean;
  dueAt: number;
  timer: Timer | undefined;
}

/**
 * The time of a workout. It never goes back, though the phone's clock may be put back meanwhile. And an Android phone
 * may stop all timers while its screen is off: `catchUp` then does whatever is due by now.
 */
export class WorkoutClock implements Clock {
  private latest = 0;
  /** By so much the phone's clock has been put back. */
  private lag = 0;
  private readonly tasks = new Set<Task>();

  constructor(private readonly phoneClock: Clock) {}

  now(): number {
    const now = this.phoneClock.now();
    this.lag = Math.max(this.lag, this.latest - now);
    this.latest = now + this.lag;
    return this.latest;
  }

  /** What the phone's clock would have shown then, had it always gone as it does now. */
  onPhone(moment: number): number {
    return moment - this.lag;
  }

  catchUp(): void {
    const now = this.now();
    for (const task of [...this.tasks]) {
      if (task.dueAt <= now && this.tasks.has(task)) this.run(task);
    }
  }

  setTimeout(action: () => void, ms: number): Timer {
    return this.start({ action, ms, isRepeated: false, dueAt: 0, timer: undefined });
  }

  setInterval(action: () => void, ms: number): Timer {
    return this.start({ action, ms, isRepeated: true, dueAt: 0, timer: undefined });
  }

  clearTimeout(timer: Timer): void {
    this.stop(timer as Task);
  }

  clearInterval(timer: Timer): void {
    this.stop(timer as Task);
  }

  private start(task: Task): Task {
    task.dueAt = this.now() + task.ms;
    task.timer = this.phoneClock.setTimeout(() => this.run(task), task.ms);
    this.tasks.add(task);
    return task;
  }

  private stop(task: Task): void {
    if (task.timer !== undefined) this.phoneClock.clearTimeout(task.timer);
    this.tasks.delete(task);
  }

  private run(task: Task): void {
    this.stop(task);
    if (task.isRepeated) this.start(task);
    task.action();
  }
}
