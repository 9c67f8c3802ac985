import type { KeyValueStorage } from '../watch/PersistentState';

const STORAGE_KEY = 'simulation/timeAhead';
const RealDate = Date;

let offsetMs = 0;
const getSimulatedTime = () => RealDate.now() + offsetMs;

/** The phone's date, which the panel can put forward. It replaces the global one, so that the app follows. */
const SimulatedDate: DateConstructor = new Proxy(RealDate, {
  construct: (date, args, newTarget) =>
    Reflect.construct(date, args.length === 0 ? [getSimulatedTime()] : args, newTarget),
  apply: () => new RealDate(getSimulatedTime()).toString(),
  get: (date, name, receiver) => (name === 'now' ? getSimulatedTime : Reflect.get(date, name, receiver)),
});

/** Time on this phone, which can pass faster than elsewhere. The cloud has to be told. */
export class TimeTravel {
  constructor(
    private readonly storage: KeyValueStorage,
    private readonly sendTimeToCloud: (now: number) => Promise<void>,
  ) {}

  /** Comes back to where the last run of the app had got to. */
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
    // Without a cloud the phone still lives on.
    await this.sendTimeToCloud(getSimulatedTime()).catch(() => undefined);
  }
}
