import type { KeyValueStorage } from '../watch/PersistentState';

const STORAGE_KEY = 'simulation/timeAhead';
const RealDate = Date;

let offsetMs = 0;
const getSimulatedTime = () => RealDate.now() + offsetMs;

/**
 * The date on the phone, which the panel can move forward. It replaces the global `Date`, so that the app uses it, too.
 */
const SimulatedDate: DateConstructor = new Proxy(RealDate, {
  construct: (date, args, newTarget) =>
    Reflect.construct(date, args.length === 0 ? [getSimulatedTime()] : args, newTarget),
  apply: () => new RealDate(getSimulatedTime()).toString(),
  get: (date, name, receiver) => (name === 'now' ? getSimulatedTime : Reflect.get(date, name, receiver)),
});

/** Moves the phone's time forward, and informs the cloud. */
export class TimeTravel {
  constructor(
    private readonly storage: KeyValueStorage,
    private readonly sendTimeToCloud: (now: number) => Promise<void>,
  ) {}

  /** Restores the time that the previous run of the app had reached. */
  async restore(): Promise<void> {
    const text = await this.storage.getItem(STORAGE_KEY);
    if (text) await this.setOffset(Number(text));
  }

  async advance(ms: number): Promise<void> {
    await this.setOffset(offsetMs + ms);
    await this.storage.setItem(STORAGE_KEY, String(offsetMs));
  }

  private async setOffset(newOffsetMs: number): Promise<void> {
    offsetMs = newOffsetMs;
    globalThis.Date = SimulatedDate;
    // The phone also works without a cloud.
    await this.sendTimeToCloud(getSimulatedTime()).catch(() => undefined);
  }
}
