import type { Clock, Timer } from '../../platform/clock';

interface Task {
  readonly action: () => void;
  readonly ms: number;
  readonly isRepeated: boolean;
  dueAt: number;
  timer: Timer | undefined;
}

/**
 * Smaller jumps aren't corrected. A running workout reads its clock every second, so a correction of a few seconds
 * looks like time that has passed.
 */
const MIN_CORRECTABLE_JUMP_MS = 5000;
/** If the user sets the clock back and forward by hand, each of the two changes is only accurate to the minute. */
const MANUAL_CHANGE_TOLERANCE_MS = 120_000;

/**
 * The clock of a workout. It never goes backwards, even if the phone's clock is set back and corrected later.
 *
 * Android phones may stop all timers while their screen is off. `runDueTasks` then runs all overdue tasks.
 */
export class WorkoutClock implements Clock {
  private latestTime = 0;
  /** How far the phone's clock was set back each time, in milliseconds. Corrected jumps are removed. */
  private readonly backwardJumps: number[] = [];
  private readonly tasks = new Set<Task>();

  constructor(private readonly phoneClock: Clock) {}

  now(): number {
    const now = this.phoneClock.now();
    const jumpMs = now - this.toPhoneTime(this.latestTime);
    if (jumpMs < 0) this.backwardJumps.push(-jumpMs);
    else this.undoBackwardJumps(jumpMs);
    this.latestTime = now + this.lagMs;
    return this.latestTime;
  }

  private get lagMs(): number {
    return this.backwardJumps.reduce((sum, jumpMs) => sum + jumpMs, 0);
  }

  /**
   * Removes earlier backward jumps if this forward jump corrects them. All other forward jumps are time that passed
   * while the phone was suspended.
   */
  private undoBackwardJumps(jumpMs: number): void {
    let backwardMs = 0;
    for (let startIndex = this.backwardJumps.length - 1; startIndex >= 0; startIndex--) {
      backwardMs += this.backwardJumps[startIndex] ?? 0;
      const toleranceMs = Math.min(backwardMs / 2, MANUAL_CHANGE_TOLERANCE_MS);
      if (backwardMs >= MIN_CORRECTABLE_JUMP_MS && Math.abs(jumpMs - backwardMs) <= toleranceMs) {
        this.backwardJumps.splice(startIndex, this.backwardJumps.length, Math.max(0, backwardMs - jumpMs));
        return;
      }
    }
  }

  /** Converts a time of this clock to a time of the phone's clock, based on how the phone's clock is set now. */
  toPhoneTime(workoutTime: number): number {
    return workoutTime - this.lagMs;
  }

  runDueTasks(): void {
    const now = this.now();
    for (const task of [...this.tasks]) {
      if (task.dueAt <= now && this.tasks.has(task)) this.runTask(task);
    }
  }

  setTimeout(action: () => void, ms: number): Timer {
    return this.startTask({ action, ms, isRepeated: false, dueAt: 0, timer: undefined });
  }

  setInterval(action: () => void, ms: number): Timer {
    return this.startTask({ action, ms, isRepeated: true, dueAt: 0, timer: undefined });
  }

  clearTimeout(timer: Timer): void {
    this.stopTask(timer as Task);
  }

  clearInterval(timer: Timer): void {
    this.stopTask(timer as Task);
  }

  private startTask(task: Task): Task {
    task.dueAt = this.now() + task.ms;
    task.timer = this.phoneClock.setTimeout(() => this.runTask(task), task.ms);
    this.tasks.add(task);
    return task;
  }

  private stopTask(task: Task): void {
    if (task.timer !== undefined) this.phoneClock.clearTimeout(task.timer);
    this.tasks.delete(task);
  }

  private runTask(task: Task): void {
    this.stopTask(task);
    if (task.isRepeated) this.startTask(task);
    task.action();
  }
}
