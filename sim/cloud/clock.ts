const MAX_SIGNATURE_AGE_MS = 15 * 60 * 1000;

/** The machine's time, unless the panel lets time pass faster. */
export class CloudClock {
  private offsetMs = 0;

  constructor(private readonly getMachineTime: () => number = Date.now) {}

  readonly now = (): number => this.getMachineTime() + this.offsetMs;

  /** Whether somebody can have signed with this time just now. */
  isRecent(timeStamp: string): boolean {
    return Math.abs(this.now() - Number(timeStamp || Number.NaN)) <= MAX_SIGNATURE_AGE_MS;
  }

  /** Goes forward to a phone that lives later; nobody can turn it back. */
  advanceTo(phoneTime: number): void {
    this.offsetMs = Math.max(this.offsetMs, phoneTime - this.getMachineTime());
  }
}
