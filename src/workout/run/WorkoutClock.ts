import type { Clock, Timer } from '../../platform/clock';

interface Task {
  readonly action: () => void;
  readonly ms: number;
  readonly isRepeated: boolean;
  dueAt: number;
  timer: Timer | undefined;
}

/** A running workout reads its clock every second. */
const LONGEST_TICK = 5000;
/** Who sets a clock by hand sets it to the minute, twice. */
const HAND_MS = 120_000;

/**
 * The time of a workout. It never goes back, though the phone's clock may be put back meanwhile, and right again. And an
 * Android phone may stop all timers while its screen is off: `catchUp` then does whatever is due by now.
 */
export class WorkoutClock implements Clock {
  private latest = 0;
  /** By so much the phone's clock has been put back each time, unless it was put right again. */
  private readonly stepsBack: number[] = [];
  private readonly tasks = new Set<Task>();

  constructor(private readonly phoneClock: Clock) {}

  now(): number {
    const now = this.phoneClock.now();
    const step = now - this.onPhone(this.latest);
    if (step < 0) this.stepsBack.push(-step);
    else this.putRight(step);
    this.latest = now + this.lag;
    return this.latest;
  }

  private get lag(): number {
    return this.stepsBack.reduce((sum, step) => sum + step, 0);
  }

  /** A step forward that takes back the last ones. Any other is time that a sleeping phone has missed. */
  private putRight(step: number): void {
    let back = 0;
    for (let first = this.stepsBack.length - 1; first >= 0; first--) {
      back += this.stepsBack[first] ?? 0;
      if (back < LONGEST_TICK || Math.abs(step - back) > Math.min(back / 2, HAND_MS)) continue;
      this.stepsBack.splice(first, this.stepsBack.length, Math.max(0, back - step));
      return;
    }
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
