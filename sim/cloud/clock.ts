const MAX_SIGNATURE_AGE_MS = 15 * 60 * 1000;

/** The time of this computer, plus the time that was skipped on the panel. */
export class CloudClock {
  private offsetMs = 0;

  constructor(private readonly getMachineTime: () => number = Date.now) {}

  readonly now = (): number => this.getMachineTime() + this.offsetMs;

  /** Whether the timestamp is recent enough for a request's signature to be accepted. */
  isRecent(timeStamp: string): boolean {
    return Math.abs(this.now() - Number(timeStamp || Number.NaN)) <= MAX_SIGNATURE_AGE_MS;
  }

  /** Moves the clock forward to the time of a phone. It never goes back. */
  advanceTo(phoneTime: number): void {
    this.offsetMs = Math.max(this.offsetMs, phoneTime - this.getMachineTime());
  }
}
