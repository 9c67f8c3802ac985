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
import {
  addMark,
  applyMarkChanges,
  type CycleMarks,
  isSameMark,
  mergeWatchMark,
  type WatchMark,
} from './cycleMarks';
import { logCycle, schedulePhoneReminders, uploadCycle } from './cycleServices';
import { loadDaysByTimestamp, saveDaysByTimestamp } from './daysByTimestamp';
import { loadMarks, loadSyncedMark, saveSyncedMark, updateMarks } from './storedMarks';

type SyncDestination = 'watch' | 'cloud' | 'reminders';

/** The destinations to which each type of change is sent, in addition to the phone's own list of marks. */
const destinationsByChange = {
  reportedByWatch: ['cloud', 'reminders'],
  marks: ['cloud', 'watch', 'reminders'],
  settings: ['cloud', 'watch', 'reminders'],
  watchReminders: ['watch', 'reminders'],
  phoneReminders: ['reminders'],
} satisfies Record<string, SyncDestination[]>;

type ChangeType = keyof typeof destinationsByChange;
type WrittenChangeType = Exclude<ChangeType, 'reportedByWatch' | 'phoneReminders'>;

const sendFunctions = { cloud: uploadCycle, reminders: schedulePhoneReminders };

/**
 * Syncs the cycle between the watch, the cloud, the phone's reminders and the phone's list of marked periods, even if
 * no screen shows it. Nothing is written anywhere until the watch has sent its data.
 */
export class CycleSync {
  /** Contains only the stored marks until the watch has sent its data. */
  readonly store = createStore<Cycle>(() => ({ config: defaultCycleConfig, marks: [] }));
  private readonly watchSetting: WatchSetting<Cycle>;
  /** Types of the changes that haven't been written to the watch yet. */
  private pendingChangeTypes: WrittenChangeType[] = [];
  /**
   * The cycle that is being written to the watch, or whose write failed without showing whether the watch has stored
   * it.
   */
  private unconfirmedCycle: Cycle | undefined;
  /** Whether the cycle that was last written to the watch was sent to the cloud, too. */
  private wasSentToCloud = false;
  private isWriting = false;
  /** A mark that the user made on the watch while the phone was writing its own marks there. */
  private overwrittenWatchMark: WatchMark = {};
  /** Whether the watch has rejected marks that the phone sent again by itself. `refresh` then sends them once more. */
  private isWatchOutdated = false;
  private latestCallId = 0;
  /**
   * The user's session when this object was created. If another user has logged in since, late responses of the watch
   * are ignored.
   */
  private readonly session = getCurrentSession();
  /**
   * `saved`: the marks in the phone's storage. `confirmed`: the marks after the last successful exchange with the
   * watch.
   */
  private markSnapshots: { saved: CycleMarks; confirmed: CycleMarks } = { saved: [], confirmed: [] };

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

  /** Whether the user is still logged in. */
  get isSessionActive(): boolean {
    return this.session === getCurrentSession();
  }

  /** Whether the watch has sent its data. */
  get isLoaded(): boolean {
    return this.watchSetting.value !== undefined;
  }

  /** Reads the cycle from the watch. Returns false if the watch doesn't respond. */
  async refresh(): Promise<boolean> {
    const isRead = await this.watchSetting.read();
    if (isRead && this.isWatchOutdated) await this.rewriteMarks();
    return isRead;
  }

  /**
   * Call when the watch reports a change. Reads the cycle again, because the phone may have written a change at the
   * same time.
   */
  async handleChangeOnWatch(config: FemaleCycleConfig): Promise<boolean> {
    if (this.isWriting)
      this.overwrittenWatchMark = parseWatchDays(config, await loadDaysByTimestamp(this.userId));
    return this.refresh();
  }

  /**
   * Shows the change at once and writes it to the watch. If the watch rejects it, shows an error, undoes the change and
   * returns false.
   */
  async updateCycle(changeType: WrittenChangeType, update: (cycle: Cycle) => Cycle): Promise<boolean> {
    logCycle(`changed: ${changeType}`);
    this.pendingChangeTypes.push(changeType);
    const isSaved = await this.watchSetting.change(update);
    if (!isSaved) logCycle(`the watch did not accept: ${changeType}`);
    // The cloud got the change before the watch rejected it. A watch without settings reports nothing that would
    // correct the cloud, so correct it here.
    const isCloudOutdated =
      !isSaved && this.unconfirmedCycle && isUnconfigured(createCycleConfig(this.cycle));
    if (isCloudOutdated) this.sendIfAffected('cloud', [changeType], this.cycle);
    return isSaved;
  }

  /**
   * Call after the phone's reminder settings have changed. Unless reminders were turned off, those already scheduled
   * stay until the watch has sent its data.
   */
  onPhoneReminderChange = (): void => {
    logCycle('changed: phoneReminders');
    const { isPhoneNotifyOpen } = DataCache.getInstance().femaleHealthPhoneNotifyConfig;
    if (this.isLoaded || !isPhoneNotifyOpen) this.sendIfAffected('reminders', ['phoneReminders'], this.cycle);
  };

  /** Sends the cycle to a destination if one of the changes affects it. Returns whether one does. */
  private sendIfAffected(
    destination: keyof typeof sendFunctions,
    changeTypes: ChangeType[],
    cycle: Cycle,
  ): boolean {
    const isAffected = changeTypes.some((changeType) =>
      (destinationsByChange[changeType] as SyncDestination[]).includes(destination),
    );
    if (isAffected) void sendFunctions[destination](cycle, this.session);
    return isAffected;
  }

  private async readFromWatch(): Promise<Cycle> {
    this.latestCallId++;
    const { mac, userId } = this;
    const config = await Iot.devicesManager.getFemaleCycleConfig(mac);
    const daysByTimestamp = await loadDaysByTimestamp(userId);
    const reportedState = parseWatchDays(config, daysByTimestamp);
    const isConfigured = !isUnconfigured(config);
    // A watch that was reset reports no mark. This doesn't mean that the user has removed one.
    const lastSyncedState = isConfigured ? await loadSyncedMark(userId, mac) : undefined;
    const isUnconfirmedInCloud = this.unconfirmedCycle !== undefined && this.wasSentToCloud;
    const storedMarks = await loadMarks(userId);
    const knownMarks = applyMarkChanges(storedMarks, this.markSnapshots.saved, this.markSnapshots.confirmed);
    const mergedMarks =
      this.findAcceptedMarks(knownMarks, reportedState, lastSyncedState) ??
      mergeWatchMark(knownMarks, lastSyncedState, reportedState);
    this.unconfirmedCycle = undefined;
    const marks = this.restoreOverwrittenMark(mergedMarks, reportedState);
    this.markSnapshots = { saved: storedMarks, confirmed: marks };
    // Save the marks first: once a mark is saved as synced, it no longer counts as new.
    await this.saveMarks(marks);
    await saveSyncedMark(userId, mac, reportedState);

    logCycle('the watch has sent its cycle settings');
    const cycle = { config: replaceInvalidLengths(config), startDay: reportedState.startDay, marks };
    await saveDaysByTimestamp(userId, { ...getReportedDays(config, daysByTimestamp), ...getSentDays(cycle) });
    // The cloud may have a cycle whose write to the watch failed, so upload what the watch really has.
    if (isConfigured || isUnconfirmedInCloud) this.sendIfAffected('cloud', ['reportedByWatch'], cycle);
    if (isConfigured) this.sendIfAffected('reminders', ['reportedByWatch'], cycle);
    return cycle;
  }

  /**
   * Applies only the changes made here to the stored marks, because those may have been changed for another watch
   * meanwhile.
   */
  private async saveMarks(marks: CycleMarks): Promise<void> {
    const { saved: previousMarks } = this.markSnapshots;
    this.markSnapshots.saved = marks;
    if (previousMarks.length > 0 && marks.length === 0) logCycle('delete all data.');
    if (marks !== previousMarks)
      await updateMarks(this.userId, (currentMarks) => applyMarkChanges(currentMarks, previousMarks, marks));
  }

  /**
   * Returns the marks of the last write if the watch has stored them without confirming. Returns undefined otherwise.
   */
  private findAcceptedMarks(
    knownMarks: CycleMarks,
    reportedState: WatchMark,
    lastSyncedState: WatchMark | undefined,
  ): CycleMarks | undefined {
    const { unconfirmedCycle } = this;
    const isNewMark = !isSameMark(reportedState.mark, lastSyncedState?.mark);
    const wasAccepted =
      unconfirmedCycle && isNewMark && isSameMark(reportedState.mark, unconfirmedCycle.marks.at(-1));
    return wasAccepted
      ? applyMarkChanges(knownMarks, this.markSnapshots.confirmed, unconfirmedCycle.marks)
      : undefined;
  }

  /** Adds the mark that the user made on the watch and the phone has overwritten there, so that it isn't lost. */
  private restoreOverwrittenMark(marks: CycleMarks, reportedState: WatchMark): CycleMarks {
    const { mark } = this.overwrittenWatchMark;
    this.overwrittenWatchMark = {};
    if (!mark || isSameMark(mark, reportedState.mark)) return marks;
    void this.rewriteMarks();
    return addMark(marks, mark);
  }

  private async writeToWatch(cycle: Cycle): Promise<void> {
    const callId = ++this.latestCallId;
    const changeTypes = this.pendingChangeTypes;
    this.pendingChangeTypes = [];
    this.unconfirmedCycle = cycle;
    this.isWriting = true;
    await saveDaysByTimestamp(this.userId, getSentDays(cycle));
    this.wasSentToCloud = this.sendIfAffected('cloud', changeTypes, cycle);
    await Iot.devicesManager.setFemaleCycleConfig(this.mac, createCycleConfig(cycle)).finally(() => {
      this.isWriting = false;
    });
    // This write had already timed out. It may have overwritten newer data, so write again.
    if (callId !== this.latestCallId) return void this.rewriteMarks();
    this.unconfirmedCycle = undefined;
    this.isWatchOutdated = false;
    this.markSnapshots.confirmed = cycle.marks;

    await saveSyncedMark(this.userId, this.mac, { mark: cycle.marks.at(-1) });
    logCycle(`the watch has accepted: ${changeTypes.join(', ')}`);
    this.sendIfAffected('reminders', changeTypes, cycle);
  }

  private async rewriteMarks(): Promise<void> {
    this.isWatchOutdated = !(await this.updateCycle('marks', (cycle) => ({ ...cycle })));
  }
}

let latestSync: CycleSync | undefined;

/**
 * Returns the same object for all screens of a session, so that a newly opened screen knows what an earlier one is
 * still writing.
 */
export function getCycleSync(mac: string, userId: number): CycleSync {
  const isSameWatchAndUser =
    latestSync?.userId === userId && latestSync.mac.toLowerCase() === mac.toLowerCase();
  if (!latestSync?.isSessionActive || !isSameWatchAndUser) latestSync = new CycleSync(mac, userId);
  return latestSync;
}
