import { createStore } from 'zustand/vanilla';
import { WatchSetting } from '../../device/WatchSetting';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { markOf, unsetCycle, wasNeverSetUp, withLatestMark, withUsualLengths } from './cycleConfig';
import { logCycle, renewPhoneReminders, uploadCycle } from './cycleServices';
import { isSameMark, type Marks, marksAfter, type WatchMark, withMark } from './marks';
import { loadExchanged, loadMarks, saveExchanged, saveMarks } from './storedMarks';

/** What the watch holds, and all periods that were marked. The watch knows the latest of them. */
export interface Cycle {
  config: FemaleCycleConfig;
  marks: Marks;
}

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

function tell(place: keyof typeof tellers, changes: Change[], config: FemaleCycleConfig): void {
  if (changes.some((change) => (reaches[change] as Place[]).includes(place))) void tellers[place](config);
}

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
  private isWriting = false;
  /** Made on the watch while the phone's marks were on their way there. */
  private crossing: WatchMark = {};
  /** It has refused the marks that the phone sent of its own accord. */
  private isWatchBehind = false;
  private latestCall = 0;

  constructor(
    readonly mac: string,
    readonly userId: number,
  ) {
    this.setting = new WatchSetting({
      mac,
      read: () => this.read(),
      write: (cycle) => this.write(cycle),
      show: (cycle) => this.store.setState(cycle),
      refused: 'sync_alarm_fail',
    });
    void loadMarks(userId).then(
      (marks) => !this.hasAnswer && this.store.setState({ marks }),
      () => logCycle('the marks could not be read'),
    );
  }

  get cycle(): Cycle {
    return this.store.getState();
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
  hear(config: FemaleCycleConfig): Promise<boolean> {
    if (this.isWriting) this.crossing = markOf(config);
    return this.refresh();
  }

  /** Shows the change at once. False when the watch did not take it: the user is told, and it is taken back. */
  change(kind: WrittenChange, edit: (cycle: Cycle) => Cycle): Promise<boolean> {
    this.waiting.push(kind);
    return this.setting.change((cycle) => {
      const { config, marks } = edit(cycle);
      return { config: withLatestMark(config, marks.at(-1)), marks };
    });
  }

  /** The phone's own reminders have been set anew. */
  remind = (): void => tell('reminders', ['phoneReminders'], this.cycle.config);

  private async read(): Promise<Cycle> {
    this.latestCall++;
    const { mac, userId } = this;
    const config = await Iot.devicesManager.getFemaleCycleConfig(mac);
    const told = markOf(config);
    const isSetUp = !wasNeverSetUp(config);
    // A watch that was reset tells no mark, which says nothing of those that it once had.
    const exchanged = isSetUp ? await loadExchanged(userId, mac) : undefined;
    const known = await loadMarks(userId);
    const agreed = this.arrivedMarks(told, exchanged) ?? marksAfter(known, exchanged, told);
    const marks = this.withCrossing(agreed, told);
    if (marks !== known) await saveMarks(userId, marks);
    await saveExchanged(userId, mac, told);

    logCycle('the watch has told its cycle settings');
    const cycle = { config: withLatestMark(withUsualLengths(config), marks.at(-1)), marks };
    if (isSetUp) {
      tell('cloud', ['toldByWatch'], cycle.config);
      tell('reminders', ['toldByWatch'], cycle.config);
    }
    return cycle;
  }

  /** The marks of a write that the watch has taken without saying so. */
  private arrivedMarks(told: WatchMark, exchanged: WatchMark | undefined): Marks | undefined {
    const { sent } = this;
    this.sent = undefined;
    const isNews = !isSameMark(told.mark, exchanged?.mark);
    return sent && isNews && isSameMark(told.mark, sent.marks.at(-1)) ? sent.marks : undefined;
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
    const { config, marks } = cycle;
    const call = ++this.latestCall;
    const changes = this.waiting;
    this.waiting = [];
    tell('cloud', changes, config);
    this.sent = cycle;
    this.isWriting = true;
    await Iot.devicesManager.setFemaleCycleConfig(this.mac, config).finally(() => {
      this.isWriting = false;
    });
    // So late that it had been given up: it may have replaced something newer.
    if (call !== this.latestCall) return void this.writeAgain();
    this.sent = undefined;
    this.isWatchBehind = false;

    await saveMarks(this.userId, marks);
    await saveExchanged(this.userId, this.mac, markOf(config));
    logCycle(`the watch has taken: ${changes.join(', ')}`);
    tell('reminders', changes, config);
  }

  private async writeAgain(): Promise<void> {
    this.isWatchBehind = !(await this.change('marks', (cycle) => ({ ...cycle })));
  }
}

let latest: CycleKeeper | undefined;

/** The same for every page, so that a page opened anew knows what the one before is still writing. */
export function cycleKeeper(mac: string, userId: number): CycleKeeper {
  const isSame = latest?.userId === userId && latest.mac.toLowerCase() === mac.toLowerCase();
  if (!latest || !isSame) latest = new CycleKeeper(mac, userId);
  return latest;
}
