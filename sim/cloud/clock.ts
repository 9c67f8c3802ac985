const SIGNATURE_AGE = 15 * 60 * 1000;

/** The machine's time, unless the panel lets time pass faster. */
export class CloudClock {
  private ahead = 0;

  constructor(private readonly machine: () => number = Date.now) {}

  readonly now = (): number => this.machine() + this.ahead;

  /** Whether somebody can have signed with this time just now. */
  isRecent(timeStamp: string): boolean {
    return Math.abs(this.now() - Number(timeStamp || Number.NaN)) <= SIGNATURE_AGE;
  }

  /** Goes forward to a phone that lives later; nobody can turn it back. */
  follow(phone: number): void {
    this.ahead = Math.max(this.ahead, phone - this.machine());
  }
}
