const MAX_PAUSE_MS = 1000;
const REQUIRED_TAPS = 10;

/** Recognizes ten quick taps in a row. This hidden gesture shows the row for uploading the log. */
export class QuickTapCounter {
  private count = 0;
  private lastTapTime = Number.NEGATIVE_INFINITY;

  /** Adds a tap. Returns whether it was the tenth quick one in a row. */
  addTap(now: number): boolean {
    const pauseMs = now - this.lastTapTime;
    if (pauseMs === MAX_PAUSE_MS) return false;
    this.count = pauseMs < MAX_PAUSE_MS ? this.count + 1 : 1;
    this.lastTapTime = now;
    if (this.count < REQUIRED_TAPS) return false;
    this.count = 0;
    this.lastTapTime = Number.NEGATIVE_INFINITY;
    return true;
  }
}
