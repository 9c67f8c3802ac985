/** The machine's time, unless the panel lets time pass faster. */
export class CloudClock {
  private ahead = 0;

  constructor(private readonly machine: () => number = Date.now) {}

  readonly now = (): number => this.machine() + this.ahead;

  /** Goes forward to a phone that lives later; nobody can turn it back. */
  follow(phone: number): void {
    this.ahead = Math.max(this.ahead, phone - this.machine());
  }
}
