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

function travel(ms: number): void {
  ahead = ms;
  globalThis.Date = PhoneDate;
}

/** Comes back to where the last run of the app had got to. */
export async function resumeTime(storage: Storage): Promise<void> {
  const text = await storage.getItem(KEY);
  if (text) travel(Number(text));
}

export async function letTimePass(storage: Storage, ms: number): Promise<void> {
  travel(ahead + ms);
  await storage.setItem(KEY, String(ahead));
}
