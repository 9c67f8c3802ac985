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
  type MarkDuration,
  mergeWatchMark,
  type WatchMark,
} from './cycleMarks';
import { logCycle, schedulePhoneReminders, uploadCycle } from './cycleServices';
import { loadDaysByTimestamp, saveDaysByTimestamp } from './daysByTimestamp';
import { loadMarks, loadSyncedMark, saveSyncedMark, updateMarks } from './storedMarks';

/** Every change is written to the watch and updates the phone's reminders. `watchReminders` aren't uploaded. */
type ChangeType = 'marks' | 'settings' | 'watchReminders';

interface WatchWrite {
  cycle: Cycle;
  isUploaded: boolean;
  /** Whether the watch hasn't responded yet. This may still be the case after the timeout. */
  isRunning: boolean;
  hasTimedOut: boolean;
}

/**
 * Syncs the cycle between the watch, the cloud, the phone's reminders and the phone's list of marked periods, even if
 * no screen shows it. Nothing is written anywhere until the watch has sent its data.
 *
 * If a write fails, the watch may have stored the cycle anyway. So `WatchSetting` reads the watch again after each
 * failed or late write, and `readFromWatch` finds out which marks the watch has.
 */
export class CycleSync {
  /** Contains only the stored marks until the watch has sent its data. */
  readonly store = createStore<Cycle>(() => ({ config: defaultCycleConfig, marks: [] }));
  private readonly watchSetting: WatchSetting<Cycle>;
  /**
   * The user's session when this object was created. If another user has logged in since, late responses of the watch
   * are ignored.
   */
  private readonly session = getCurrentSession();
  /** All marks after the last successful exchange with the watch. */
  private confirmedMarks: CycleMarks = [];
  /** The marks in the phone's storage. They include changes that the watch hasn't confirmed yet. */
  private savedMarks: CycleMarks = [];
  /** The last write, until the watch has confirmed it or has been read again. */
  private unconfirmedWrite: WatchWrite | undefined;
  /** Whether to upload the cycle with the next write. */
  private needsUpload = false;
  /** A mark that the user made on the watch while the phone was writing its own marks there. */
  private overwrittenMark: MarkDuration | undefined;
  /** Whether the watch still lacks a mark that the phone has overwritten there. `refresh` writes it back. */
  private needsRewrite = false;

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
    if (isRead && this.needsRewrite) await this.updateCycle('marks', (cycle) => ({ ...cycle }));
    return isRead;
  }

  /**
   * Call when the watch reports a change. Reads the cycle again, because the phone may have written a change at the
   * same time.
   */
  async handleChangeOnWatch(config: FemaleCycleConfig): Promise<boolean> {
    if (this.unconfirmedWrite?.isRunning)
      this.overwrittenMark = parseWatchDays(config, await loadDaysByTimestamp(this.userId)).mark;
    return this.refresh();
  }

  /**
   * Shows the change at once and writes it to the watch. If the watch rejects it, shows an error, undoes the change and
   * returns false.
   */
  async updateCycle(changeType: ChangeType, update: (cycle: Cycle) => Cycle): Promise<boolean> {
    logCycle(`changed: ${changeType}`);
    if (changeType !== 'watchReminders') this.needsUpload = true;
    const isSaved = await this.watchSetting.change(update);
    logCycle(`the watch ${isSaved ? 'has accepted' : 'did not accept'}: ${changeType}`);
    // The cloud got the change before the watch rejected it.
    if (!isSaved && this.unconfirmedWrite?.isUploaded) void uploadCycle(this.cycle, this.session);
    return isSaved;
  }

  /**
   * Call after the phone's reminder settings have changed. Unless reminders were turned off, those already scheduled
   * stay until the watch has sent its data.
   */
  onPhoneReminderChange = (): void => {
    logCycle('changed: phoneReminders');
    const { isPhoneNotifyOpen } = DataCache.getInstance().femaleHealthPhoneNotifyConfig;
    if (this.isLoaded || !isPhoneNotifyOpen) void schedulePhoneReminders(this.cycle, this.session);
  };

  private async readFromWatch(): Promise<Cycle> {
    const { mac, userId, session } = this;
    if (this.unconfirmedWrite) this.unconfirmedWrite.hasTimedOut = true;
    const config = await Iot.devicesManager.getFemaleCycleConfig(mac);
    const daysByTimestamp = await loadDaysByTimestamp(userId);
    const reportedState = parseWatchDays(config, daysByTimestamp);
    const isConfigured = !isUnconfigured(config);
    // A watch that was reset reports no mark. This doesn't mean that the user has removed one.
    const lastSyncedState = isConfigured ? await loadSyncedMark(userId, mac) : undefined;
    const storedMarks = await loadMarks(userId);

    const { unconfirmedWrite } = this;
    const mergedMarks = this.mergeReportedMark(storedMarks, lastSyncedState, reportedState);
    const marks = this.restoreOverwrittenMark(mergedMarks, reportedState);
    this.unconfirmedWrite = undefined;
    this.confirmedMarks = marks;
    this.savedMarks = storedMarks;
    // Save the marks first: once a mark is saved as synced, it no longer counts as new.
    await this.saveMarks(marks);
    await saveSyncedMark(userId, mac, reportedState);

    logCycle('the watch has sent its cycle settings');
    const cycle = { config: replaceInvalidLengths(config), startDay: reportedState.startDay, marks };
    await saveDaysByTimestamp(userId, { ...getReportedDays(config, daysByTimestamp), ...getSentDays(cycle) });
    // A watch without settings may have stored the last write without confirming it.
    if (isConfigured || unconfirmedWrite?.isUploaded) void uploadCycle(cycle, session);
    if (isConfigured) void schedulePhoneReminders(cycle, session);
    return cycle;
  }

  /** Returns the stored marks with the reported one, but without changes that the watch doesn't have yet. */
  private mergeReportedMark(
    storedMarks: CycleMarks,
    lastSyncedState: WatchMark | undefined,
    reportedState: WatchMark,
  ): CycleMarks {
    const writtenMarks = this.unconfirmedWrite?.cycle.marks;
    const isNewMark = !isSameMark(reportedState.mark, lastSyncedState?.mark);
    // The watch has stored the last write without confirming it.
    if (writtenMarks && isNewMark && isSameMark(reportedState.mark, writtenMarks.at(-1)))
      return applyMarkChanges(storedMarks, this.savedMarks, writtenMarks);
    const knownMarks = applyMarkChanges(storedMarks, this.savedMarks, this.confirmedMarks);
    return mergeWatchMark(knownMarks, lastSyncedState, reportedState);
  }

  /** Adds the mark that the user made on the watch and the phone has overwritten there, so that it isn't lost. */
  private restoreOverwrittenMark(marks: CycleMarks, reportedState: WatchMark): CycleMarks {
    const { overwrittenMark } = this;
    this.overwrittenMark = undefined;
    if (!overwrittenMark || isSameMark(overwrittenMark, reportedState.mark)) return marks;
    this.needsRewrite = true;
    return addMark(marks, overwrittenMark);
  }

  /**
   * Applies only the changes made here to the stored marks, because those may have been changed for another watch
   * meanwhile.
   */
  private async saveMarks(marks: CycleMarks): Promise<void> {
    const previousMarks = this.savedMarks;
    this.savedMarks = marks;
    if (previousMarks.length > 0 && marks.length === 0) logCycle('delete all data.');
    if (marks !== previousMarks)
      await updateMarks(this.userId, (currentMarks) => applyMarkChanges(currentMarks, previousMarks, marks));
  }

  private async writeToWatch(cycle: Cycle): Promise<void> {
    const { mac, userId, session } = this;
    const write: WatchWrite = { cycle, isUploaded: this.needsUpload, isRunning: true, hasTimedOut: false };
    this.unconfirmedWrite = write;
    this.needsUpload = false;
    await saveDaysByTimestamp(userId, getSentDays(cycle));
    if (write.isUploaded) void uploadCycle(cycle, session);
    await Iot.devicesManager.setFemaleCycleConfig(mac, createCycleConfig(cycle)).finally(() => {
      write.isRunning = false;
    });
    // The watch may have newer marks by now. `WatchSetting` reads it again.
    if (write.hasTimedOut) return;
    this.unconfirmedWrite = undefined;
    this.needsRewrite = false;
    this.confirmedMarks = cycle.marks;
    await saveSyncedMark(userId, mac, { mark: cycle.marks.at(-1) });
    void schedulePhoneReminders(cycle, session);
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
