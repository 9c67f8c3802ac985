import { createStore } from 'zustand/vanilla';
import { getCurrentSession } from '../../cloud/UserSession';
import { WatchSetting } from '../../device/WatchSetting';
import type { TranslationKey } from '../../i18n/registers';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import {
  type Cycle,
  type CycleSettings,
  createCycleConfig,
  defaultCycleConfig,
  isUnconfigured,
  parseWatchDays,
  replaceInvalidLengths,
} from './cycleConfig';
import { type CycleMarks, mergeWatchMark } from './cycleMarks';
import { logCycle, schedulePhoneReminders, uploadCycle } from './cycleServices';
import { getMarkDates, loadMarks, loadSyncedMark, saveMarks, saveSyncedMark } from './storedMarks';

/**
 * The cycle on the watch, and the list of marked periods on the phone. After each change, the cloud and the phone's
 * reminders are updated, too.
 */
export class CycleSync {
  /** Contains only the stored marks until the watch has sent its data. */
  readonly store = createStore<Cycle>(() => ({ config: defaultCycleConfig, marks: [] }));
  readonly session = getCurrentSession();
  private readonly watchSetting: WatchSetting<Cycle>;
  /**
   * The marks without changes that the watch may still reject. Unlike `acceptedCycle`, they include responses that have
   * arrived after their timeout. Undefined until the watch has sent its data.
   */
  private acceptedMarks: CycleMarks | undefined;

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
        // After a change of the watch or a new login, a late response must not overwrite newer marks.
        if (latestSync === this) void saveMarks(userId, cycle.marks);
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

  /** The cycle without changes that the watch may still reject. */
  private get acceptedCycle(): Cycle {
    return this.watchSetting.watchValue ?? this.cycle;
  }

  /** Whether the watch has sent its data. */
  get isLoaded(): boolean {
    return this.watchSetting.value !== undefined;
  }

  /**
   * Reads the cycle from the watch. Call this when the watch reports a change, too. If the watch doesn't respond, the
   * user sees the message of `errorKey`, if there is one.
   */
  async refresh(errorKey?: TranslationKey): Promise<void> {
    const isRead = await this.watchSetting.read(errorKey);
    // A watch that was never set up has no lengths for the cloud and the reminders.
    if (isRead && !isUnconfigured(createCycleConfig(this.acceptedCycle))) this.sendToCloudAndReminders();
  }

  /**
   * Shows the change at once and sends it to the watch. If the watch rejects it, shows an error, undoes the change and
   * returns false.
   */
  async updateCycle(getNewCycle: (cycle: Cycle) => Cycle): Promise<boolean> {
    const isSaved = await this.watchSetting.change(getNewCycle);
    if (isSaved) this.sendToCloudAndReminders();
    return isSaved;
  }

  /** Like `updateCycle`, for settings that the cloud doesn't store. */
  async updateWatchReminders(changedSettings: Partial<CycleSettings>): Promise<void> {
    const isSaved = await this.watchSetting.change((cycle) => ({
      ...cycle,
      config: { ...cycle.config, ...changedSettings },
    }));
    if (isSaved) void schedulePhoneReminders(this.acceptedCycle, this.session);
  }

  /**
   * Call after the phone's reminder settings have changed. Unless reminders were turned off, those already scheduled
   * stay until the watch has sent its data.
   */
  onPhoneReminderChange(): void {
    const { isPhoneNotifyOpen } = DataCache.getInstance().femaleHealthPhoneNotifyConfig;
    if (this.isLoaded || !isPhoneNotifyOpen) void schedulePhoneReminders(this.acceptedCycle, this.session);
  }

  private sendToCloudAndReminders(): void {
    void uploadCycle(this.acceptedCycle, this.session);
    void schedulePhoneReminders(this.acceptedCycle, this.session);
  }

  private async readFromWatch(): Promise<Cycle> {
    const config = await Iot.devicesManager.getFemaleCycleConfig(this.mac);
    logCycle('the watch has sent its cycle settings');
    const { startDay } = parseWatchDays(config);
    return { config: replaceInvalidLengths(config), startDay, marks: await this.mergeMarkFromWatch(config) };
  }

  /** Updates the phone's marks if the user has changed the latest one on the watch. Returns all marks. */
  private async mergeMarkFromWatch(config: FemaleCycleConfig): Promise<CycleMarks> {
    const { mac, userId } = this;
    this.acceptedMarks ??= await loadMarks(userId);
    const previousMarks = this.acceptedMarks;
    const reportedMark = parseWatchDays(config);
    // A watch that was reset reports no mark. This doesn't mean that the user has removed one.
    const wasReset = isUnconfigured(config) && !reportedMark.mark;
    const syncedMark = wasReset ? undefined : await loadSyncedMark(userId, mac);
    if (syncedMark?.watchDates === getMarkDates(config)) return previousMarks;
    const marks = mergeWatchMark(previousMarks, syncedMark, reportedMark);
    if (previousMarks.length > 0 && marks.length === 0) logCycle('delete all data.');
    await this.saveAcceptedMarks(marks, config);
    return marks;
  }

  private async writeToWatch(cycle: Cycle): Promise<void> {
    // After a logout, a late change would overwrite what the next session writes.
    this.session.assertActive();
    const config = createCycleConfig(cycle);
    await Iot.devicesManager.setFemaleCycleConfig(this.mac, config);
    logCycle('the watch has accepted the cycle settings');
    await this.saveAcceptedMarks(cycle.marks, config);
  }

  private async saveAcceptedMarks(marks: CycleMarks, config: FemaleCycleConfig): Promise<void> {
    this.acceptedMarks = marks;
    // Save the marks first: once a mark is saved as synced, it no longer counts as new.
    await saveMarks(this.userId, marks);
    await saveSyncedMark(this.userId, this.mac, config);
  }
}

let latestSync: CycleSync | undefined;

/** Returns the same object for all screens of a session, so that they all show a change at once. */
export function getCycleSync(mac: string, userId: number): CycleSync {
  const isSameWatchAndUser =
    latestSync?.userId === userId && latestSync.mac.toLowerCase() === mac.toLowerCase();
  if (latestSync?.session !== getCurrentSession() || !isSameWatchAndUser)
    latestSync = new CycleSync(mac, userId);
  return latestSync;
}
