const LONGEST_PAUSE = 1000;
const WANTED = 10;

/** Counts taps that follow each other quickly, a sign that only those know who were told of it. */
export class QuickTaps {
  private count = 0;
  private last = Number.NEGATIVE_INFINITY;

  /** Whether this was the tenth. */
  tap(now: number): boolean {
    const pause = now - this.last;
    if (pause === LONGEST_PAUSE) return false;
    this.count = pause < LONGEST_PAUSE ? this.count + 1 : 1;
    this.last = now;
    if (this.count < WANTED) return false;
    this.count = 0;
    this.last = Number.NEGATIVE_INFINITY;
    return true;
  }
}
