import { HealthFuctionType, SportFunctionType } from '../../src/device/enumerations';
import type { VitalityScore } from './encodeRecords';
import type { FacesState } from './faces';
import { getHealthAlert, type Measurement } from './healthAlerts';
import type { Alarm, ListsState } from './lists';
import { type KeyValueStorage, PersistentState } from './PersistentState';
import { getRemindersBetween } from './reminders';
import type { SettingsState } from './settings';
import type { WatchSport, Workout } from './sports';
import { createWatchState, type WatchRecordsState, type WatchState } from './state';
import type { WatchInfo } from './watchInfo';
import {
  createHeartRateRecord,
  createRecordsBetween,
  createTotalsRecord,
  createWorkoutRecord,
  type WatchRecord,
  type Wearer,
} from './wearer/createRecords';
import { WearerDay } from './wearer/WearerDay';

const MINUTE_MS = 60 * 1000;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = 24 * HOUR_MS;
const MAX_RECORD_AGE_MS = 7 * DAY_MS;
const RESTART_DURATION_MS = 4000;
const BATTERY_LOSS_PER_HOUR = 0.5;
const LOW_BATTERY = 15;
const EMPTY_BATTERY = 1;
const STEPS_FUNCTION_ID = Number.parseInt(SportFunctionType.count_step, 16);

/**
 * A watch that somebody is wearing. It doesn't run in the background: `createRecordsUntilNow` creates the records for
 * the time that has passed.
 */
export class SimulatedWatch {
  readonly state: PersistentState<WatchState>;
  private readonly recordsState: PersistentState<WatchRecordsState>;

  constructor(
    readonly info: WatchInfo,
    storage: KeyValueStorage,
    private readonly now: () => number,
  ) {
    const initialState = { ...createWatchState(info, now()), boundTo: info.ownerId ?? null };
    this.state = new PersistentState<WatchState>(storage, `simulation/watch/${info.mac}`, initialState);
    this.recordsState = new PersistentState<WatchRecordsState>(storage, `simulation/records/${info.mac}`, {
      records: [],
    });
  }

  async load(): Promise<void> {
    await Promise.all([this.state.load(), this.recordsState.load()]);
  }

  get mac(): string {
    return this.info.mac;
  }

  /** Whether the phone can reach the watch: it is in range and not restarting. */
  get isReachable(): boolean {
    const { isInReach, startsUntil: restartEndTime } = this.state.value;
    return isInReach && this.now() >= restartEndTime;
  }

  /** Sets the watch's clock to the phone's time. */
  setClock(): void {
    this.state.update({ utcOffset: new Date(this.now()).getTimezoneOffset() });
  }

  /** Returns the time that the watch shows, as a timestamp in the phone's time zone. */
  getShownTime(time = this.now()): number {
    const differenceMinutes = new Date(time).getTimezoneOffset() - this.state.value.utcOffset;
    return time + differenceMinutes * MINUTE_MS;
  }

  /** Installs the firmware, and restarts the watch. */
  installFirmware(version: string): void {
    this.state.update({ firmware: version, startsUntil: this.now() + RESTART_DURATION_MS });
  }

  updateSettings(changes: Partial<SettingsState>): void {
    this.state.update({ settings: { ...this.state.value.settings, ...changes } });
  }

  setSwitch(key: string, isOn: boolean): void {
    // First create the records for the time in which the previous settings were used.
    this.createRecordsUntilNow();
    this.updateSettings({ switches: { ...this.state.value.settings.switches, [key]: isOn } });
  }

  updateLists(changes: Partial<ListsState>): void {
    // First show what was due in the previous lists.
    this.showDueReminders();
    this.state.update({ lists: { ...this.state.value.lists, ...changes } });
  }

  updateFaces(changes: Partial<FacesState>): void {
    this.state.update({ faces: { ...this.state.value.faces, ...changes } });
  }

  /** Creates the records since the last call. After a long time, the oldest days are missing. */
  createRecordsUntilNow(): void {
    const now = this.now();
    const { livedUntil: recordedUntil, battery, isCharging } = this.state.value;
    if (now <= recordedUntil) return;
    const from = Math.max(recordedUntil, now - MAX_RECORD_AGE_MS);
    this.addRecords(createRecordsBetween(this.getWearer(), from, now));

    const elapsedHours = (now - recordedUntil) / HOUR_MS;
    const remainingBattery = battery - elapsedHours * BATTERY_LOSS_PER_HOUR;
    // The wearer charges the watch in time. The battery gets almost empty only if somebody is looking at the watch,
    // which means that this is called often.
    const wasCharged = isCharging || remainingBattery < (elapsedHours > 1 ? LOW_BATTERY : EMPTY_BATTERY);
    this.state.update({ livedUntil: now, battery: wasCharged ? 100 : remainingBattery });
  }

  /** Shows the latest reminder that was due since the last call. Alarms that ring only once are switched off. */
  showDueReminders(): void {
    const { toldUntil: remindedUntil, lists, settings } = this.state.value;
    const now = Math.floor(this.now() / MINUTE_MS) * MINUTE_MS;
    if (now <= remindedUntil) return;
    this.state.update({ toldUntil: now });
    const from = this.getShownTime(Math.max(remindedUntil, now - DAY_MS));
    const dueReminders = getRemindersBetween(lists, settings, from, this.getShownTime(now));
    const latestReminder = dueReminders.at(-1);
    if (latestReminder)
      this.state.update({ notice: { title: latestReminder.title, text: latestReminder.text } });
    const dueAlarms = dueReminders.map(({ alarm }) => alarm);
    const isFinishedAlarm = (alarm: Alarm) => dueAlarms.includes(alarm) && !alarm.repeat.includes('1');
    if (!lists.alarms.some(isFinishedAlarm)) return;
    const alarms = lists.alarms.map((alarm) => (isFinishedAlarm(alarm) ? { ...alarm, isOn: false } : alarm));
    this.state.update({ lists: { ...lists, alarms } });
  }

  /** Shows an alert if the measurement is outside the limits. */
  showHealthAlertIfNeeded(measurement: Measurement): void {
    const notice = getHealthAlert(measurement, this.state.value.settings);
    if (notice) this.state.update({ notice });
  }

  /**
   * Creates the latest records. Returns all records that the phone hasn't fetched yet, grouped by type, the oldest
   * first.
   */
  getPendingRecordGroups(): WatchRecord[][] {
    this.createRecordsUntilNow();
    const latestTotals = createTotalsRecord(this.getWearer(), this.now());
    const { records } = this.recordsState.value;
    if (!records.some(({ data }) => data === latestTotals.data)) this.addRecords([latestTotals]);

    const recordsByType = new Map<number, WatchRecord[]>([[STEPS_FUNCTION_ID, []]]);
    for (const record of this.recordsState.value.records) {
      const group = recordsByType.get(record.functionId);
      if (group) group.push(record);
      else recordsByType.set(record.functionId, [record]);
    }
    return [...recordsByType.values()];
  }

  /** Deletes records. Call it when the phone has stored them. */
  deleteRecords(records: readonly WatchRecord[]): void {
    const deletedRecords = new Set(records);
    this.recordsState.update({
      records: this.recordsState.value.records.filter((record) => !deletedRecords.has(record)),
    });
  }

  /** Creates the watch's logs for the manufacturer: those of today and of the two previous days. */
  createLogs(): { time: number; text: string }[] {
    const { firmware, battery } = this.state.value;
    const now = this.now();
    return [2, 1, 0].map((daysAgo) => {
      const time = now - daysAgo * DAY_MS;
      const lines = [`start ${this.info.name} firmware ${firmware}`];
      if (daysAgo === 0) {
        lines.push(
          `battery ${Math.round(battery)}`,
          `records waiting ${this.recordsState.value.records.length}`,
        );
      }
      return { time, text: lines.map((line) => `${new Date(time).toISOString()} ${line}\n`).join('') };
    });
  }

  getBatteryEvent() {
    const { battery, isCharging } = this.state.value;
    return {
      category: 'battery',
      battery: Math.round(battery).toString(16).padStart(2, '0'),
      status: isCharging ? '01' : '00',
    };
  }

  getVitalityScore(): VitalityScore {
    const day = WearerDay.getDay(this.info.mac, this.now());
    return day.getVitalityScore(day.getMinute(this.now()));
  }

  getHeartRateData(): string {
    return createHeartRateRecord(this.getWearer(), Math.floor(this.now() / 1000)).data;
  }

  startWorkout(sport: WatchSport): void {
    this.state.update({ running: { sport, startedAt: this.now(), pausedFor: 0 } });
  }

  toggleWorkoutPause(): void {
    const { running: runningWorkout } = this.state.value;
    if (!runningWorkout) return;
    const { pausedAt, ...rest } = runningWorkout;
    this.state.update({
      running:
        pausedAt === undefined
          ? { ...rest, pausedAt: this.now() }
          : { ...rest, pausedFor: rest.pausedFor + this.now() - pausedAt },
    });
  }

  endWorkout(): void {
    const workout = this.getCurrentWorkout();
    if (!workout) return;
    this.addHeartRateRecords(workout);
    this.addRecords([createWorkoutRecord(workout)]);
    this.state.update({ running: undefined });
    this.saveWorkout(workout);
  }

  /** Adds a workout to the wearer's day, even if the phone records it. */
  saveWorkout(workout: Workout): void {
    const otherWorkouts = this.state.value.workouts.filter(({ start }) => start !== workout.start);
    this.state.update({ workouts: [...otherWorkouts.slice(-9), workout] });
  }

  /** Records the heart rate for each minute of a workout, because it changes every minute, and at the end. */
  addHeartRateRecords({ start, end }: Workout): void {
    this.createRecordsUntilNow();
    const wearer = this.getWearer();
    const minuteCount = Math.ceil((end - start) / 60);
    const times = Array.from({ length: minuteCount + 1 }, (_, minute) => Math.min(start + minute * 60, end));
    this.addRecords(times.map((time) => createHeartRateRecord(wearer, time)));
  }

  private getCurrentWorkout(): Workout | undefined {
    const { running: runningWorkout } = this.state.value;
    if (!runningWorkout) return undefined;
    const endTime = runningWorkout.pausedAt ?? this.now();
    return {
      sport: runningWorkout.sport,
      start: Math.floor(runningWorkout.startedAt / 1000),
      end: Math.floor(endTime / 1000),
      duration: Math.floor((endTime - runningWorkout.startedAt - runningWorkout.pausedFor) / 1000),
    };
  }

  /** Restores the factory settings. */
  reset(): void {
    this.recordsState.update({ records: [] });
    const { isInReach, firmware } = this.state.value;
    this.state.update({
      ...createWatchState(this.info, this.now()),
      boundTo: '',
      livedUntil: this.now(),
      isInReach,
      firmware,
    });
  }

  private addRecords(records: readonly WatchRecord[]): void {
    if (records.length > 0)
      this.recordsState.update({ records: [...this.recordsState.value.records, ...records] });
  }

  private getWearer(): Wearer {
    const { settings, workouts } = this.state.value;
    const { switches } = settings;
    const currentWorkout = this.getCurrentWorkout();
    return {
      seed: this.info.mac,
      measuresHeartRate: switches[HealthFuctionType.heart_rate_detect] === true,
      measuresBloodOxygen: switches[HealthFuctionType.oxygen_detect] === true,
      measuresStress: switches[HealthFuctionType.pressure_detect] === true,
      workouts: currentWorkout ? [...workouts, currentWorkout] : workouts,
    };
  }
}
