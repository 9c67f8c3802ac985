/*
 * Plays a year of random taps, watch changes, failures and time zone changes against the real
 * cycle screen, and compares phone, watch and cloud at the end of each day. The test keeps its own
 * record of the days that may disappear or appear, and treats any other difference as an error.
 * Each day has a disturbed part with random delays and faults, then a repair part in which
 * everything answers again, and only then the checks. Time is simulated, so nothing that waits for
 * a timer goes on until `advanceTime` is called.
 */
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { startUserSession } from '../../cloud/UserSession';
import { DataCache } from '../../platform/DataCache';
import { createRandomGenerator, defaultTimeZone, setTimeZone } from '../../platform/testing';
import { getCycleSync } from './CycleSync';
import {
  _transformFemaleData,
  dayToWatchDate,
  defaultCycleConfig,
  isUnconfigured,
  parseWatchDays,
} from './cycleConfig';
import { type CycleMarks, getMarkButton, type MarkDuration } from './cycleMarks';
import { getCurrentEpochDay } from './epochDays';
import type { FemaleHealthScreen } from './FemaleHealthScreen';
import { loadMarks, loadSyncedMark } from './storedMarks';
import { FakeEnvironment, FakeWatch, openCycleCalendar } from './testing';

/**
 * The async variant also lets promise callbacks run between the timers, which chains of reads and
 * writes need to get ahead.
 */
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

/**
 * Lists single days, with both ends included: a mark from 20 to 24 gives 20, 21, 22, 23 and 24.
 */
const getMarkedDays = (marks: CycleMarks) =>
  marks.flatMap(({ startDate, endDate }) =>
    Array.from({ length: endDate - startDate + 1 }, (_, index) => startDate + index),
  );

/** Time zones on both sides of the date line, and some where the clocks change at midnight. */
const timeZones = [
  'Europe/London',
  'Pacific/Auckland',
  'America/Santiago',
  'Africa/Cairo',
  'Pacific/Honolulu',
];

/**
 * Kept outside the test because `reopenScreen` replaces it, and the cleanup has to unmount
 * whichever screen is open last.
 */
let screen: FemaleHealthScreen;
afterEach(() => {
  screen.onUnmount();
  setTimeZone(defaultTimeZone);
});

// The seed also serves as the user ID, so each run loads and saves under its own user.
it.each([1, 2])(
  'neither loses marked days nor restores removed ones, and keeps phone, watch and cloud in sync (seed %i)',
  async (seed) => {
    jest.useFakeTimers({ now: new Date(2026, 0, 1) });
    const random = createRandomGenerator(seed);
    // A write takes two of these delays, and times out after 15 seconds.
    const getRandomDelay = () => random.pick([0, 5, 200, 200, 3000, 7000]);
    const environment = new FakeEnvironment(getRandomDelay);
    const createWatch = () => Object.assign(new FakeWatch(), { getDelayMs: getRandomDelay });
    const watches = { aa: createWatch(), bb: createWatch() };
    // The environment gets the same objects, so changes made through `watches` reach the screen's
    // next read.
    Object.assign(environment.watches, watches);
    let wornWatch: keyof typeof watches = 'aa';
    DataCache.getInstance().femaleHealthPhoneNotifyConfig.isPhoneNotifyOpen = true;
    screen = openCycleCalendar(seed);
    await advanceTime(60_000);

    /**
     * Days that the user has unmarked on the phone or the watch, until the phone has read this watch again. Only then
     * does it know all changes that the watch has stored.
     */
    let removedDays: { day: number; watch: string }[] = [];
    // The watch is noted with each day because the entry has to last until that particular watch
    // has been read again.
    const addRemovedDays = (days: number[]) => {
      removedDays.push(...days.map((day) => ({ day, watch: wornWatch })));
    };
    /** Days on which the user has tapped on the phone, or started a period on the watch. */
    let tappedDays: typeof removedDays = [];
    // Works out which days the tap will unmark from the marks on the screen, so this has to happen
    // before the tap changes them.
    const toggleDay = (day: number) => {
      tappedDays.push({ day, watch: wornWatch });
      const { marks } = screen.state.cycle;
      const daysAfterwards = new Set(getMarkedDays(getMarkButton(day, marks, 5).marksAfterPress));
      addRemovedDays(getMarkedDays(marks).filter((marked) => !daysAfterwards.has(marked)));
      TouchFilter.timeMap.clear();
      screen.selectDay(day);
      screen._onRecordButtonClick();
    };
    const getWatchMark = () => parseWatchDays(watches[wornWatch].config).mark;
    /**
     * Adds the days that a change on the watch removes. If the phone doesn't know the watch's latest mark yet, it
     * removes the one that both had before.
     */
    const addDaysRemovedOnWatch = async (canReplace: (mark: MarkDuration) => boolean) => {
      const syncedState = await loadSyncedMark(seed, wornWatch);
      const marks = [getWatchMark(), syncedState?.mark].filter((mark) => mark !== undefined);
      addRemovedDays(getMarkedDays(marks.filter(canReplace)));
    };
    // A mark that ended at most five days ago counts as the same period and gets replaced: if it
    // ended on day 24, a start on 29 replaces it, but one on 30 is a new period. The old marks
    // have to be looked up before the watch's dates are overwritten.
    const startPeriodOnWatch = async () => {
      await addDaysRemovedOnWatch(({ endDate }) => getCurrentEpochDay() - endDate <= 5);
      tappedDays.push({ day: getCurrentEpochDay(), watch: wornWatch });
      watches[wornWatch].changeOnWatch({
        cycleMarkStartDate: dayToWatchDate(getCurrentEpochDay()),
        cycleMarkEndDate: dayToWatchDate(getCurrentEpochDay() + 4),
      });
    };
    const removeMarkOnWatch = async () => {
      await addDaysRemovedOnWatch(() => true);
      watches[wornWatch].changeOnWatch({ cycleMarkStartDate: '0', cycleMarkEndDate: '0' });
    };
    // The old screen is unmounted first, so that two of them are never open at once.
    const reopenScreen = () => {
      screen.onUnmount();
      screen = openCycleCalendar(seed, wornWatch);
    };
    const switchWatch = () => {
      wornWatch = wornWatch === 'aa' ? 'bb' : 'aa';
      reopenScreen();
    };
    const logInAgain = () => {
      startUserSession();
      reopenScreen();
    };
    const setUpWatch = () =>
      getCycleSync(wornWatch, seed).updateCycle(({ marks }) => ({
        config: { ...defaultCycleConfig, isPredictionOpen: true },
        startDay: getCurrentEpochDay(),
        marks,
      }));

    // The marked days at the end of the previous round, which the next round is compared with.
    let markedDays: number[] = [];
    for (let day = 0; day < 365; day++) {
      // The zone is changed before the clock is set, so that 9 o'clock is meant in the new zone.
      if (random.nextInt(10) === 0) setTimeZone(random.pick(timeZones));
      jest.setSystemTime(new Date(2026, 0, 1 + day, 9));
      environment.isCloudOffline = random.nextInt(5) === 0;
      for (let remainingActions = random.nextInt(4); remainingActions > 0; remainingActions--) {
        const actionType = random.nextInt(17);
        // Half of these taps fall on the last 3 days, the others on the last 40, so that recent
        // marks are often changed again while old ones are touched too.
        if (actionType < 8) toggleDay(getCurrentEpochDay() - random.nextInt(random.pick([3, 40])));
        else if (actionType === 8) await startPeriodOnWatch();
        else if (actionType === 9) await removeMarkOnWatch();
        else if (actionType === 10) reopenScreen();
        else if (actionType === 11) switchWatch();
        else if (actionType === 12) logInAgain();
        else if (actionType === 13) watches[wornWatch].config = defaultCycleConfig;
        else {
          // The fault lasts for the rest of the day's actions, unless another one is picked, and
          // ends before the checks.
          watches[wornWatch].behaviour = random.pick([
            'rejects',
            'accepts without response',
            'responds late',
            'never responds',
          ]);
        }
        // The short pauses start the next action while earlier reads and writes are still under
        // way. The longest one gives many of them time to finish.
        await advanceTime(random.pick([0, 10, 500, 20_000]));
      }
      await advanceTime(120_000);
      // From here on nothing fails any more. Reopening the screen makes the phone read the worn
      // watch again, and the checks below rely on that.
      environment.isCloudOffline = false;
      for (const watch of Object.values(watches)) watch.behaviour = 'accepts';
      reopenScreen();
      await advanceTime(120_000);
      // Not awaited, because it waits for simulated delays that pass only with the next line.
      // Awaiting it here would block the test.
      if (isUnconfigured(watches[wornWatch].config)) void setUpWatch();
      await advanceTime(60_000);

      const { cycle } = screen.state;
      const currentDays = new Set(getMarkedDays(cycle.marks));
      const lostDays = markedDays.filter((day) => !currentDays.has(day));
      // A day may vanish only if the user has unmarked it on the phone or a watch.
      expect(lostDays.filter((lostDay) => !removedDays.some(({ day }) => day === lostDay))).toEqual([]);
      // A tap changes only days near it. Any other new day was removed earlier.
      const restoredDays = [...currentDays].filter(
        (newDay) =>
          !markedDays.includes(newDay) && !tappedDays.some(({ day }) => Math.abs(newDay - day) < 10),
      );
      // With a length of 5, a tap extends the next period back only if that starts less than 10
      // days later, so the filled days stay within the limit used above.
      expect(restoredDays).toEqual([]);
      // The worn watch has just been read, so its entries have served. Those of the other watch
      // stay, since it may still report its old changes.
      removedDays = removedDays.filter(({ watch }) => watch !== wornWatch);
      tappedDays = tappedDays.filter(({ watch }) => watch !== wornWatch);
      markedDays = [...currentDays];
      expect(await loadMarks(seed)).toEqual(cycle.marks);
      const latestMark = cycle.marks.at(-1);
      expect(environment.uploads.at(-1)?.femaleRecentTime).toBe(_transformFemaleData(cycle).startTime);
      // Without scheduled reminders the left side is undefined, which is right only if there is no
      // mark at all.
      expect(environment.scheduledReminders && parseWatchDays(environment.scheduledReminders).mark).toEqual(
        latestMark,
      );
      if (random.nextInt(2) === 0) {
        // The watch gets a mark that it has missed, or the one before a removed mark, only with the next write.
        void getCycleSync(wornWatch, seed).updateWatchReminders({});
        await advanceTime(30_000);
        expect(getWatchMark()).toEqual(latestMark);
      }
    }
    // Makes sure that the year has left enough marks, as the checks above would also pass on empty
    // lists.
    expect(markedDays.length).toBeGreaterThan(50);
  },
  60_000,
);
