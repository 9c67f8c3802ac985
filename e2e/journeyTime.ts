/** Every journey begins on a Thursday afternoon: the wearer of the watch has slept and walked by then, and run this month. */
const start = new Date(2026, 9, 15, 15).getTime();

/** How far the journey's clock is ahead of the machine's. */
export const timeAhead = start - Date.now();

/** Sets `Date` ahead, in whatever runs this: it must stand by itself, since pages get it as text. */
export function setClockAhead(ahead: number): void {
  const now = () => MachineDate.now() + ahead;
  const MachineDate = Date;
  globalThis.Date = new Proxy(MachineDate, {
    apply: () => new MachineDate(now()).toString(),
    construct: (_, parts, self) => Reflect.construct(MachineDate, parts.length > 0 ? parts : [now()], self),
    get: (_, name) => (name === 'now' ? now : Reflect.get(MachineDate, name)),
  });
}
