import { createStore } from 'zustand/vanilla';
import { getCurrentSession } from '../../cloud/UserSession';
import { WatchSetting } from '../../device/WatchSetting';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import {
  type Cycle,
  configOf,
  datesOf,
  sentDays,
  toldDays,
  unsetCycle,
  wasNeverSetUp,
  withUsualLengths,
} from './cycleConfig';
import { logCycle, renewPhoneReminders, uploadCycle } from './cycleServices';
import { loadExchangedDays, noteExchangedDays } from './exchangedDays';
import { isSameMark, type Marks, marksAfter, type WatchMark, withChange, withMark } from './marks';
import { changeMarks, loadExchanged, loadMarks, saveExchanged } from './storedMarks';

type Place = 'watch' | 'cloud' | 'reminders';

/** Which places each change reaches, beside the phone's own list of marks. */
const reaches = {
  toldByWatch: ['cloud', 'reminders'],
  marks: ['cloud', 'watch', 'reminders'],
  settings: ['cloud', 'watch', 'reminders'],
  watchReminders: ['watch', 'reminders'],
  phoneReminders: ['reminders'],
} satisfies Record<string, Place[]>;

type Change = keyof typeof reaches;
type WrittenChange = Exclude<Change, 'toldByWatch' | 'phoneReminders'>;

const tellers = { cloud: uploadCycle, reminders: renewPhoneReminders };

/**
 * Keeps the watch, the cloud, the phone's reminders and its list of marks in step, whether a page shows them or
 * not. Nothing is written anywhere before the watch has told its part.
 */
export class CycleKeeper {
  /** Holds the marks alone until the watch has told its part. */
  readonly store = createStore<Cycle>(() => ({ config: unsetCycle, marks: [] }));
  private readonly setting: WatchSetting<Cycle>;
  /** Made, but not written yet. */
  private waiting: WrittenChange[] = [];
  /** On its way to the watch, or given up without knowing whether it has arrived. */
  private sent: Cycle | undefined;
  /** The cloud was told of what was sent last. */
  private hasCloudHeard = false;
  private isWriting = false;
  /** Made on the watch while the phone's marks were on their way there. */
  private crossing: WatchMark = {};
  /** It has refused the marks that the phone sent of its own accord. */
  private isWatchBehind = false;
  private latestCall = 0;
  /** Whoever has signed in by the time a slow watch answers has another cycle. */
  private readonly signIn = getCurrentSession();
  /** As the phone has stored them, and without what the watch has still to take. */
  private marks: { stored: Marks; settled: Marks } = { stored: [], settled: [] };

  constructor(
    readonly mac: string,
    readonly userId: number,
  ) {
    this.setting = new WatchSetting({
      mac,
      read: () => this.read(),
      write: (cycle) => this.write(cycle),
      show: (cycle) => {
        this.store.setState(cycle, true);
        void this.keep(cycle.marks);
      },
      writeErrorKey: 'sync_alarm_fail',
    });
    void loadMarks(userId).then(
      (marks) => !this.hasAnswer && this.store.setState({ marks }),
      () => logCycle('the marks could not be read'),
    );
  }

  get cycle(): Cycle {
    return this.store.getState();
  }

  /** Its user has not left since. */
  get isCurrent(): boolean {
    return this.signIn === getCurrentSession();
  }

  /** The watch has told its part. */
  get hasAnswer(): boolean {
    return this.setting.value !== undefined;
  }

  /** Asks the watch. False when it did not answer. */
  async refresh(): Promise<boolean> {
    const isAnswered = await this.setting.read();
    if (isAnswered && this.isWatchBehind) await this.writeAgain();
    return isAnswered;
  }

  /** The watch reports a change, which may have crossed one of the phone's: what holds now, the watch has to tell. */
  async hear(config: FemaleCycleConfig): Promise<boolean> {
    if (this.isWriting) this.crossing = datesOf(config, await loadExchangedDays(this.userId));
    return this.refresh();
  }

  /** Shows the change at once. False when the watch did not take it: the user is told, and it is taken back. */
  async change(kind: WrittenChange, edit: (cycle: Cycle) => Cycle): Promise<boolean> {
    logCycle(`changed: ${kind}`);
    this.waiting.push(kind);
    const isTaken = await this.setting.change(edit);
    if (!isTaken) logCycle(`the watch has not taken: ${kind}`);
    // It was told ahead of the watch, which has no settings to tell that would put it right.
    const isCloudWrong = !isTaken && this.sent && wasNeverSetUp(configOf(this.cycle));
    if (isCloudWrong) this.tell('cloud', [kind], this.cycle);
    return isTaken;
  }

  /** The phone's own reminders have been set anew. Planned ones stay until the watch has told its part. */
  remind = (): void => {
    logCycle('changed: phoneReminders');
    const { isPhoneNotifyOpen } = DataCache.getInstance().femaleHealthPhoneNotifyConfig;
    if (this.hasAnswer || !isPhoneNotifyOpen) this.tell('reminders', ['phoneReminders'], this.cycle);
  };

  /** False where none of the changes reaches that place. */
  private tell(place: keyof typeof tellers, changes: Change[], cycle: Cycle): boolean {
    const isReached = changes.some((change) => (reaches[change] as Place[]).includes(place));
    if (isReached) void tellers[place](cycle, this.signIn);
    return isReached;
  }

  private async read(): Promise<Cycle> {
    this.latestCall++;
    const { mac, userId } = this;
    const config = await Iot.devicesManager.getFemaleCycleConfig(mac);
    const days = await loadExchangedDays(userId);
    const told = datesOf(config, days);
    const isSetUp = !wasNeverSetUp(config);
    // A watch that was reset tells no mark, which says nothing of those that it once had.
    const exchanged = isSetUp ? await loadExchanged(userId, mac) : undefined;
    const isCloudAhead = this.sent !== undefined && this.hasCloudHeard;
    const stored = await loadMarks(userId);
    const known = withChange(stored, this.marks.stored, this.marks.settled);
    const agreed = this.arrivedMarks(known, told, exchanged) ?? marksAfter(known, exchanged, told);
    const marks = this.withCrossing(agreed, told);
    this.marks = { stored, settled: marks };
    // Before the watch's mark counts as exchanged: it will not tell it as news again.
    await this.keep(marks);
    await saveExchanged(userId, mac, told);

    logCycle('the watch has told its cycle settings');
    const cycle = { config: withUsualLengths(config), startDay: told.startDay, marks };
    await noteExchangedDays(userId, { ...toldDays(config, days), ...sentDays(cycle) });
    // What it seemed to refuse may have arrived.
    if (isSetUp || isCloudAhead) this.tell('cloud', ['toldByWatch'], cycle);
    if (isSetUp) this.tell('reminders', ['toldByWatch'], cycle);
    return cycle;
  }

  /** What others have stored meanwhile stays: only what has changed here is changed there. */
  private async keep(marks: Marks): Promise<void> {
    const { stored } = this.marks;
    this.marks.stored = marks;
    if (stored.length > 0 && marks.length === 0) logCycle('delete all data.');
    if (marks !== stored) await changeMarks(this.userId, (current) => withChange(current, stored, marks));
  }

  /** The marks of a write that the watch has taken without saying so. */
  private arrivedMarks(known: Marks, told: WatchMark, exchanged: WatchMark | undefined): Marks | undefined {
    const { sent } = this;
    this.sent = undefined;
    const isNews = !isSameMark(told.mark, exchanged?.mark);
    const hasArrived = sent && isNews && isSameMark(told.mark, sent.marks.at(-1));
    return hasArrived ? withChange(known, this.marks.settled, sent.marks) : undefined;
  }

  /** A mark that the phone has written over on the watch is still one of the user's. */
  private withCrossing(marks: Marks, told: WatchMark): Marks {
    const { mark } = this.crossing;
    this.crossing = {};
    if (!mark || isSameMark(mark, told.mark)) return marks;
    void this.writeAgain();
    return withMark(marks, mark);
  }

  private async write(cycle: Cycle): Promise<void> {
    const call = ++this.latestCall;
    const changes = this.waiting;
    this.waiting = [];
    this.sent = cycle;
    this.isWriting = true;
    await noteExchangedDays(this.userId, sentDays(cycle));
    this.hasCloudHeard = this.tell('cloud', changes, cycle);
    await Iot.devicesManager.setFemaleCycleConfig(this.mac, configOf(cycle)).finally(() => {
      this.isWriting = false;
    });
    // So late that it had been given up: it may have replaced something newer.
    if (call !== this.latestCall) return void this.writeAgain();
    this.sent = undefined;
    this.isWatchBehind = false;
    this.marks.settled = cycle.marks;

    await saveExchanged(this.userId, this.mac, { mark: cycle.marks.at(-1) });
    logCycle(`the watch has taken: ${changes.join(', ')}`);
    this.tell('reminders', changes, cycle);
  }

  private async writeAgain(): Promise<void> {
    this.isWatchBehind = !(await this.change('marks', (cycle) => ({ ...cycle })));
  }
}

let latest: CycleKeeper | undefined;

/** The same for every page of a sign-in, so that a page opened anew knows what the one before is still writing. */
export function cycleKeeper(mac: string, userId: number): CycleKeeper {
  const isSame = latest?.userId === userId && latest.mac.toLowerCase() === mac.toLowerCase();
  if (!latest?.isCurrent || !isSame) latest = new CycleKeeper(mac, userId);
  return latest;
}
