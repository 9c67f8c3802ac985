import { HealthFuctionType, SportFunctionType } from '../../src/device/enumerations';
import type { FacesState } from './faces';
import { alertTo, type Reading } from './healthAlerts';
import { Kept, type Storage } from './Kept';
import { Day } from './life/Day';
import {
  createRecordsBetween,
  heartRateRecord,
  type Life,
  recordOfWorkout,
  totalsRecord,
  type WatchRecord,
} from './life/records';
import type { Alarm, ListsState } from './lists';
import type { WatchModel } from './models';
import type { ActivityScore } from './records';
import { dueBetween } from './reminders';
import type { SettingsState } from './settings';
import type { WatchSport, Workout } from './sports';
import { newWatch, type WatchMemory, type WatchState } from './state';

const MINUTE = 60 * 1000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const MEMORY = 7 * DAY;
const START_TIME = 4000;
const BATTERY_PER_HOUR = 0.5;
const LOW_BATTERY = 15;
const EMPTY_BATTERY = 1;
const STEPS = Number.parseInt(SportFunctionType.count_step, 16);

/** A watch on somebody's wrist. It lives on whenever somebody looks at it. */
export class SimulatedWatch {
  readonly state: Kept<WatchState>;
  private readonly memory: Kept<WatchMemory>;

  constructor(
    readonly model: WatchModel,
    storage: Storage,
    private readonly now: () => number,
  ) {
    const first = { ...newWatch(model, now()), boundTo: model.wearer ?? null };
    this.state = new Kept<WatchState>(storage, `simulation/watch/${model.mac}`, first);
    this.memory = new Kept<WatchMemory>(storage, `simulation/records/${model.mac}`, { records: [] });
  }

  async load(): Promise<void> {
    await Promise.all([this.state.load(), this.memory.load()]);
  }

  get mac(): string {
    return this.model.mac;
  }

  /** Near enough, and not starting anew just now. */
  get isThere(): boolean {
    const { isInReach, startsUntil } = this.state.value;
    return isInReach && this.now() >= startsUntil;
  }

  /** The watch starts anew with the firmware that it has got. */
  install(firmware: string): void {
    this.state.change({ firmware, startsUntil: this.now() + START_TIME });
  }

  changeSettings(changes: Partial<SettingsState>): void {
    this.state.change({ settings: { ...this.state.value.settings, ...changes } });
  }

  changeSwitch(name: string, isOn: boolean): void {
    // Until now the watch measured as it was told before.
    this.live();
    this.changeSettings({ switches: { ...this.state.value.settings.switches, [name]: isOn } });
  }

  changeLists(changes: Partial<ListsState>): void {
    // What is new now was not due before.
    this.remind();
    this.state.change({ lists: { ...this.state.value.lists, ...changes } });
  }

  changeFaces(changes: Partial<FacesState>): void {
    this.state.change({ faces: { ...this.state.value.faces, ...changes } });
  }

  /** Records what has happened since the last look; a watch that waits too long forgets the oldest days. */
  live(): void {
    const now = this.now();
    const { livedUntil, battery, isCharging } = this.state.value;
    if (now <= livedUntil) return;
    const from = Math.max(livedUntil, now - MEMORY);
    this.remember(createRecordsBetween(this.life(), from, now));

    const hours = (now - livedUntil) / HOUR;
    const drained = battery - hours * BATTERY_PER_HOUR;
    // Its wearer puts it on the charger in time. Only a low battery that somebody watches may get almost empty.
    const wasCharged = isCharging || drained < (hours > 1 ? LOW_BATTERY : EMPTY_BATTERY);
    this.state.change({ livedUntil: now, battery: wasCharged ? 100 : drained });
  }

  /** Shows the last thing that was due since the last look; an alarm that rings once is off then. */
  remind(): void {
    const { toldUntil, lists, settings } = this.state.value;
    const now = Math.floor(this.now() / MINUTE) * MINUTE;
    if (now <= toldUntil) return;
    this.state.change({ toldUntil: now });
    const due = dueBetween(lists, settings, Math.max(toldUntil, now - DAY), now);
    const last = due.at(-1);
    if (last) this.state.change({ notice: { title: last.title, text: last.text } });
    const rung = due.map(({ alarm }) => alarm);
    const isOver = (alarm: Alarm) => rung.includes(alarm) && !alarm.repeat.includes('1');
    if (!lists.alarms.some(isOver)) return;
    this.changeLists({
      alarms: lists.alarms.map((alarm) => (isOver(alarm) ? { ...alarm, isOn: false } : alarm)),
    });
  }

  /** The wearer's body does something that the watch may have to speak of. */
  feel(reading: Reading): void {
    const notice = alertTo(reading, this.state.value.settings);
    if (notice) this.state.change({ notice });
  }

  /** The records to be fetched, grouped by function, oldest first. */
  unsentRecords(): WatchRecord[][] {
    this.live();
    const latest = totalsRecord(this.life(), this.now());
    const { records } = this.memory.value;
    if (!records.some(({ data }) => data === latest.data)) this.remember([latest]);

    const groups = new Map<number, WatchRecord[]>([[STEPS, []]]);
    for (const record of this.memory.value.records) {
      const group = groups.get(record.functionId);
      if (group) group.push(record);
      else groups.set(record.functionId, [record]);
    }
    return [...groups.values()];
  }

  /** The phone has these for good. */
  forget(records: readonly WatchRecord[]): void {
    const sent = new Set(records);
    this.memory.change({ records: this.memory.value.records.filter((record) => !sent.has(record)) });
  }

  /** What the watch has to say about itself, for the maker: today's log and those of the two days before. */
  logs(): { time: number; text: string }[] {
    const { firmware, battery } = this.state.value;
    const now = this.now();
    return [2, 1, 0].map((daysAgo) => {
      const time = now - daysAgo * DAY;
      const lines = [`start ${this.model.name} firmware ${firmware}`];
      if (daysAgo === 0) {
        lines.push(`battery ${Math.round(battery)}`, `records waiting ${this.memory.value.records.length}`);
      }
      return { time, text: lines.map((line) => `${new Date(time).toISOString()} ${line}\n`).join('') };
    });
  }

  batteryReport() {
    const { battery, isCharging } = this.state.value;
    return {
      category: 'battery',
      battery: Math.round(battery).toString(16).padStart(2, '0'),
      status: isCharging ? '01' : '00',
    };
  }

  score(): ActivityScore {
    const day = Day.of(this.model.mac, this.now());
    return day.score(day.minuteOf(this.now()));
  }

  heartReport(): string {
    return heartRateRecord(this.life(), Math.floor(this.now() / 1000)).data;
  }

  startWorkout(sport: WatchSport): void {
    this.state.change({ running: { sport, startedAt: this.now(), pausedFor: 0 } });
  }

  pauseOrResumeWorkout(): void {
    const { running } = this.state.value;
    if (!running) return;
    const { pausedAt, ...rest } = running;
    this.state.change({
      running:
        pausedAt === undefined
          ? { ...rest, pausedAt: this.now() }
          : { ...rest, pausedFor: rest.pausedFor + this.now() - pausedAt },
    });
  }

  endWorkout(): void {
    const workout = this.workoutSoFar();
    if (!workout) return;
    this.recordPulse(workout);
    this.remember([recordOfWorkout(workout)]);
    this.state.change({ running: undefined });
    this.liveThrough(workout);
  }

  /** What the wearer has done of a workout belongs to the day, also where the phone records it. */
  liveThrough(workout: Workout): void {
    const others = this.state.value.workouts.filter(({ start }) => start !== workout.start);
    this.state.change({ workouts: [...others.slice(-9), workout] });
  }

  /** However short a workout was, its heart rate is known. */
  recordPulse({ start, end }: Workout): void {
    this.live();
    const life = this.life();
    this.remember([start, end].map((time) => heartRateRecord(life, time)));
  }

  private workoutSoFar(): Workout | undefined {
    const { running } = this.state.value;
    if (!running) return undefined;
    const end = running.pausedAt ?? this.now();
    return {
      sport: running.sport,
      start: Math.floor(running.startedAt / 1000),
      end: Math.floor(end / 1000),
      duration: Math.floor((end - running.startedAt - running.pausedFor) / 1000),
    };
  }

  /** Back to how it left the box. */
  reset(): void {
    this.memory.change({ records: [] });
    const { isInReach, firmware } = this.state.value;
    this.state.change({
      ...newWatch(this.model, this.now()),
      boundTo: '',
      livedUntil: this.now(),
      isInReach,
      firmware,
    });
  }

  private remember(records: readonly WatchRecord[]): void {
    if (records.length > 0) this.memory.change({ records: [...this.memory.value.records, ...records] });
  }

  private life(): Life {
    const { settings, workouts } = this.state.value;
    const { switches } = settings;
    const running = this.workoutSoFar();
    return {
      seed: this.model.mac,
      heartRate: switches[HealthFuctionType.heart_rate_detect] === true,
      bloodOxygen: switches[HealthFuctionType.oxygen_detect] === true,
      stress: switches[HealthFuctionType.pressure_detect] === true,
      workouts: running ? [...workouts, running] : workouts,
    };
  }
}
