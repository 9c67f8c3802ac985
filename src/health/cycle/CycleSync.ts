import { createStore } from 'zustand/vanilla';
import { getCurrentSession } from '../../cloud/UserSession';
import { WatchSetting } from '../../device/WatchSetting';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import {
  type Cycle,
  createCycleConfig,
  defaultCycleConfig,
  getReportedDays,
  getSentDays,
  isUnconfigured,
  parseWatchDays,
  replaceInvalidLengths,
} from './cycleConfig';
import { logCycle, schedulePhoneReminders, uploadCycle } from './cycleServices';
import { loadDaysByTimestamp, saveDaysByTimestamp } from './daysByTimestamp';
import { addMark, applyMarkChanges, isSameMark, type Marks, mergeWatchMark, type WatchMark } from './marks';
import { loadMarks, loadSyncedMark, saveSyncedMark, updateMarks } from './storedMarks';

type SyncTarget = 'watch' | 'cloud' | 'reminders';

/** Which places each change reaches, beside the phone's own list of marks. */
const targetsByChange = {
  reportedByWatch: ['cloud', 'reminders'],
  marks: ['cloud', 'watch', 'reminders'],
  settings: ['cloud', 'watch', 'reminders'],
  watchReminders: ['watch', 'reminders'],
  phoneReminders: ['reminders'],
} satisfies Record<string, SyncTarget[]>;

type ChangeType = keyof typeof targetsByChange;
type WrittenChangeType = Exclude<ChangeType, 'reportedByWatch' | 'phoneReminders'>;

const targetUpdaters = { cloud: uploadCycle, reminders: schedulePhoneReminders };

/**
 * Keeps the watch, the cloud, the phone's reminders and its list of marks in step, whether a page shows them or
 * not. Nothing is written anywhere before the watch has told its part.
 */
export class CycleSync {
  /** Holds the marks alone until the watch has told its part. */
  readonly store = createStore<Cycle>(() => ({ config: defaultCycleConfig, marks: [] }));
  private readonly watchSetting: WatchSetting<Cycle>;
  /** Made, but not written yet. */
  private pendingChanges: WrittenChangeType[] = [];
  /** On its way to the watch, or given up without knowing whether it has arrived. */
  private unconfirmedCycle: Cycle | undefined;
  /** The cloud was told of what was sent last. */
  private wasSentToCloud = false;
  private isWriting = false;
  /** Made on the watch while the phone's marks were on their way there. */
  private overwrittenMark: WatchMark = {};
  /** It has refused the marks that the phone sent of its own accord. */
  private isWatchOutdated = false;
  private latestCallId = 0;
  /** Whoever has signed in by the time a slow watch answers has another cycle. */
  private readonly session = getCurrentSession();
  /** As the phone has stored them, and without what the watch has still to take. */
  private markVersions: { stored: Marks; confirmed: Marks } = { stored: [], confirmed: [] };

  constructor(
    readonly mac: string,
    readonly userId: number,
  ) {
    this.watchSetting = new WatchSetting({
      mac,
      readValue: () => this.readFromWatch(),
      writeValue: (cycle) => this.writeToWatch(cycle),
      showValue: (cycle) => {
        this.store.setState(cycle, true);
        void this.saveMarks(cycle.marks);
      },
      writeErrorKey: 'sync_alarm_fail',
    });
    void loadMarks(userId).then(
      (marks) => !this.isLoaded && this.store.setState({ marks }),
      () => logCycle('the marks could not be read'),
    );
  }

  get cycle(): Cycle {
    return this.store.getState();
  }

  /** Its user has not left since. */
  get isSessionActive(): boolean {
    return this.session === getCurrentSession();
  }

  /** The watch has told its part. */
  get isLoaded(): boolean {
    return this.watchSetting.value !== undefined;
  }

  /** Asks the watch. False when it did not answer. */
  async refresh(): Promise<boolean> {
    const isRead = await this.watchSetting.read();
    if (isRead && this.isWatchOutdated) await this.rewriteMarks();
    return isRead;
  }

  /** The watch reports a change, which may have crossed one of the phone's: what holds now, the watch has to tell. */
  async onWatchReport(config: FemaleCycleConfig): Promise<boolean> {
    if (this.isWriting) this.overwrittenMark = parseWatchDays(config, await loadDaysByTimestamp(this.userId));
    return this.refresh();
  }

  /** Shows the change at once. False when the watch did not take it: the user is told, and it is taken back. */
  async updateCycle(changeType: WrittenChangeType, update: (cycle: Cycle) => Cycle): Promise<boolean> {
    logCycle(`changed: ${changeType}`);
    this.pendingChanges.push(changeType);
    const isSaved = await this.watchSetting.change(update);
    if (!isSaved) logCycle(`the watch has not taken: ${changeType}`);
    // It was told ahead of the watch, which has no settings to tell that would put it right.
    const isCloudOutdated =
      !isSaved && this.unconfirmedCycle && isUnconfigured(createCycleConfig(this.cycle));
    if (isCloudOutdated) this.updateTarget('cloud', [changeType], this.cycle);
    return isSaved;
  }

  /** The phone's own reminders have been set anew. Planned ones stay until the watch has told its part. */
  onPhoneReminderChange = (): void => {
    logCycle('changed: phoneReminders');
    const { isPhoneNotifyOpen } = DataCache.getInstance().femaleHealthPhoneNotifyConfig;
    if (this.isLoaded || !isPhoneNotifyOpen) this.updateTarget('reminders', ['phoneReminders'], this.cycle);
  };

  /** False where none of the changes reaches that place. */
  private updateTarget(target: keyof typeof targetUpdaters, changes: ChangeType[], cycle: Cycle): boolean {
    const isAffected = changes.some((change) => (targetsByChange[change] as SyncTarget[]).includes(target));
    if (isAffected) void targetUpdaters[target](cycle, this.session);
    return isAffected;
  }

  private async readFromWatch(): Promise<Cycle> {
    this.latestCallId++;
    const { mac, userId } = this;
    const config = await Iot.devicesManager.getFemaleCycleConfig(mac);
    const daysByTimestamp = await loadDaysByTimestamp(userId);
    const reported = parseWatchDays(config, daysByTimestamp);
    const isConfigured = !isUnconfigured(config);
    // A watch that was reset tells no mark, which says nothing of those that it once had.
    const lastSynced = isConfigured ? await loadSyncedMark(userId, mac) : undefined;
    const isUnconfirmedInCloud = this.unconfirmedCycle !== undefined && this.wasSentToCloud;
    const storedMarks = await loadMarks(userId);
    const knownMarks = applyMarkChanges(storedMarks, this.markVersions.stored, this.markVersions.confirmed);
    const mergedMarks =
      this.findArrivedMarks(knownMarks, reported, lastSynced) ??
      mergeWatchMark(knownMarks, lastSynced, reported);
    const marks = this.restoreOverwrittenMark(mergedMarks, reported);
    this.markVersions = { stored: storedMarks, confirmed: marks };
    // Before the watch's mark counts as exchanged: it will not tell it as news again.
    await this.saveMarks(marks);
    await saveSyncedMark(userId, mac, reported);

    logCycle('the watch has told its cycle settings');
    const cycle = { config: replaceInvalidLengths(config), startDay: reported.startDay, marks };
    await saveDaysByTimestamp(userId, { ...getReportedDays(config, daysByTimestamp), ...getSentDays(cycle) });
    // What it seemed to refuse may have arrived.
    if (isConfigured || isUnconfirmedInCloud) this.updateTarget('cloud', ['reportedByWatch'], cycle);
    if (isConfigured) this.updateTarget('reminders', ['reportedByWatch'], cycle);
    return cycle;
  }

  /** What others have stored meanwhile stays: only what has changed here is changed there. */
  private async saveMarks(marks: Marks): Promise<void> {
    const { stored } = this.markVersions;
    this.markVersions.stored = marks;
    if (stored.length > 0 && marks.length === 0) logCycle('delete all data.');
    if (marks !== stored)
      await updateMarks(this.userId, (currentMarks) => applyMarkChanges(currentMarks, stored, marks));
  }

  /** The marks of a write that the watch has taken without saying so. */
  private findArrivedMarks(
    knownMarks: Marks,
    reported: WatchMark,
    lastSynced: WatchMark | undefined,
  ): Marks | undefined {
    const { unconfirmedCycle } = this;
    this.unconfirmedCycle = undefined;
    const isNewMark = !isSameMark(reported.mark, lastSynced?.mark);
    const hasArrived =
      unconfirmedCycle && isNewMark && isSameMark(reported.mark, unconfirmedCycle.marks.at(-1));
    return hasArrived
      ? applyMarkChanges(knownMarks, this.markVersions.confirmed, unconfirmedCycle.marks)
      : undefined;
  }

  /** A mark that the phone has written over on the watch is still one of the user's. */
  private restoreOverwrittenMark(marks: Marks, reported: WatchMark): Marks {
    const { mark } = this.overwrittenMark;
    this.overwrittenMark = {};
    if (!mark || isSameMark(mark, reported.mark)) return marks;
    void this.rewriteMarks();
    return addMark(marks, mark);
  }

  private async writeToWatch(cycle: Cycle): Promise<void> {
    const callId = ++this.latestCallId;
    const changes = this.pendingChanges;
    this.pendingChanges = [];
    this.unconfirmedCycle = cycle;
    this.isWriting = true;
    await saveDaysByTimestamp(this.userId, getSentDays(cycle));
    this.wasSentToCloud = this.updateTarget('cloud', changes, cycle);
    await Iot.devicesManager.setFemaleCycleConfig(this.mac, createCycleConfig(cycle)).finally(() => {
      this.isWriting = false;
    });
    // So late that it had been given up: it may have replaced something newer.
    if (callId !== this.latestCallId) return void this.rewriteMarks();
    this.unconfirmedCycle = undefined;
    this.isWatchOutdated = false;
    this.markVersions.confirmed = cycle.marks;

    await saveSyncedMark(this.userId, this.mac, { mark: cycle.marks.at(-1) });
    logCycle(`the watch has taken: ${changes.join(', ')}`);
    this.updateTarget('reminders', changes, cycle);
  }

  private async rewriteMarks(): Promise<void> {
    this.isWatchOutdated = !(await this.updateCycle('marks', (cycle) => ({ ...cycle })));
  }
}

let latestSync: CycleSync | undefined;

/** The same for every page of a sign-in, so that a page opened anew knows what the one before is still writing. */
export function getCycleSync(mac: string, userId: number): CycleSync {
  const isSame = latestSync?.userId === userId && latestSync.mac.toLowerCase() === mac.toLowerCase();
  if (!latestSync?.isSessionActive || !isSame) latestSync = new CycleSync(mac, userId);
  return latestSync;
}
