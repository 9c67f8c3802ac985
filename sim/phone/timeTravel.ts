import type { Storage } from '../watch/Kept';

const KEY = 'simulation/timeAhead';
const WallClock = Date;

let ahead = 0;
const now = () => WallClock.now() + ahead;

/** The phone's date, which the panel can put forward. It replaces the global one, so that the app follows. */
const PhoneDate: DateConstructor = new Proxy(WallClock, {
  construct: (date, args, newTarget) =>
    Reflect.construct(date, args.length === 0 ? [now()] : args, newTarget),
  apply: () => new WallClock(now()).toString(),
  get: (date, name, receiver) => (name === 'now' ? now : Reflect.get(date, name, receiver)),
});

/** Time on this phone, which can pass faster than elsewhere. The cloud has to be told. */
export class TimeTravel {
  constructor(
    private readonly storage: Storage,
    private readonly tellCloud: (now: number) => Promise<void>,
  ) {}

  /** Comes back to where the last run of the app had got to. */
  async resume(): Promise<void> {
    const text = await this.storage.getItem(KEY);
    if (text) await this.goTo(Number(text));
  }

  async pass(ms: number): Promise<void> {
    await this.goTo(ahead + ms);
    await this.storage.setItem(KEY, String(ahead));
  }

  private async goTo(newAhead: number): Promise<void> {
    ahead = newAhead;
    globalThis.Date = PhoneDate;
    // Without a cloud the phone still lives on.
    await this.tellCloud(now()).catch(() => undefined);
  }
}
