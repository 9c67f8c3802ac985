import type { Clock } from '../../src/platform/clock';

/** Work that takes time and can be broken off: whatever waits in it then fails with the one reason. */
export class Task {
  private readonly waiting = new Set<(reason: unknown) => void>();
  private reason: unknown;
  isOver = false;

  constructor(private readonly clock: Clock) {}

  /** Waits for what `start` brings about; `start` returns how to clean up after it. */
  until<Answer>(start: (settle: (answer: Answer) => void) => () => void): Promise<Answer> {
    return new Promise((resolve, reject) => {
      if (this.isOver) {
        reject(this.reason);
        return;
      }
      const breakOff = (reason: unknown) => {
        cleanUp();
        reject(reason);
      };
      const cleanUp = start((answer) => {
        this.waiting.delete(breakOff);
        cleanUp();
        resolve(answer);
      });
      this.waiting.add(breakOff);
    });
  }

  wait(ms: number): Promise<void> {
    return this.until((settle) => {
      const timer = this.clock.setTimeout(settle, ms);
      return () => this.clock.clearTimeout(timer);
    });
  }

  breakOff(reason: unknown): void {
    if (this.isOver) return;
    this.isOver = true;
    this.reason = reason;
    for (const breakOff of this.waiting) breakOff(reason);
    this.waiting.clear();
  }
}
