import { TouchFilter } from '../../app/widgets/TouchFilter';
import { DataCache } from '../../platform/DataCache';
import { createRandomGenerator, defaultTimeZone, setTimeZone } from '../../platform/testing';
import { getCycleSync } from './CycleSync';
import { _transformFemaleData, dayToWatchDate, parseWatchDays } from './cycleConfig';
import { type CycleMarks, getMarkButton } from './cycleMarks';
import { loadDaysByTimestamp } from './daysByTimestamp';
import { getCurrentEpochDay } from './epochDays';
import type { FemaleHealthScreen } from './FemaleHealthScreen';
import { loadMarks } from './storedMarks';
import { FakeEnvironment, FakeWatch, openCycleCalendar } from './testing';

const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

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

let screen: FemaleHealthScreen;
afterEach(() => {
  screen.onUnmount();
  setTimeZone(defaultTimeZone);
});

it.each([1, 2])(
  'keeps every marked day, and phone, watch and cloud in sync, over a year of random use (seed %i)',
  async (seed) => {
    jest.useFakeTimers({ now: new Date(2026, 0, 1) });
    const random = createRandomGenerator(seed);
    const getRandomDelay = () => random.pick([0, 5, 200, 200, 3000, 9000]);
    const environment = new FakeEnvironment(getRandomDelay);
    const createWatch = () => Object.assign(new FakeWatch(), { getDelayMs: getRandomDelay });
    const watches = { aa: createWatch(), bb: createWatch() };
    Object.assign(environment.watches, watches);
    let wornWatch: keyof typeof watches = 'aa';
    DataCache.getInstance().femaleHealthPhoneNotifyConfig.isPhoneNotifyOpen = true;
    screen = openCycleCalendar(seed);
    await advanceTime(60_000);

    /**
     * Days that the user has unmarked on the phone, or on a watch from which the phone hasn't received the change yet.
     */
    let removedDays: { day: number; device: string }[] = [];
    const addRemovedDays = (days: number[], device: string) => {
      removedDays.push(...days.map((day) => ({ day, device })));
    };
    const toggleDay = (day: number) => {
      const { marks } = screen.state.cycle;
      const daysAfterwards = new Set(getMarkedDays(getMarkButton(day, marks, 5).marksAfterPress));
      addRemovedDays(
        getMarkedDays(marks).filter((marked) => !daysAfterwards.has(marked)),
        'phone',
      );
      TouchFilter.timeMap.clear();
      screen.selectDay(day);
      screen._onRecordButtonClick();
    };
    const getWatchMark = async () =>
      parseWatchDays(watches[wornWatch].config, await loadDaysByTimestamp(seed)).mark;
    const startPeriodOnWatch = async () => {
      const previousMark = await getWatchMark();
      if (previousMark && getCurrentEpochDay() - previousMark.endDate <= 5)
        addRemovedDays(getMarkedDays([previousMark]), wornWatch);
      watches[wornWatch].changeOnWatch({
        cycleMarkStartDate: dayToWatchDate(getCurrentEpochDay()),
        cycleMarkEndDate: dayToWatchDate(getCurrentEpochDay() + 4),
      });
    };
    const removeMarkOnWatch = async () => {
      addRemovedDays(getMarkedDays([(await getWatchMark()) ?? []].flat()), wornWatch);
      watches[wornWatch].changeOnWatch({ cycleMarkStartDate: '0', cycleMarkEndDate: '0' });
    };
    const reopenScreen = () => {
      screen.onUnmount();
      screen = openCycleCalendar(seed, wornWatch);
    };
    const switchWatch = () => {
      wornWatch = wornWatch === 'aa' ? 'bb' : 'aa';
      reopenScreen();
    };

    let markedDays: number[] = [];
    for (let day = 0; day < 365; day++) {
      if (random.nextInt(10) === 0) setTimeZone(random.pick(timeZones));
      jest.setSystemTime(new Date(2026, 0, 1 + day, 9));
      environment.isCloudOffline = random.nextInt(5) === 0;
      for (let remainingActions = random.nextInt(4); remainingActions > 0; remainingActions--) {
        const actionType = random.nextInt(14);
        if (actionType < 8) toggleDay(getCurrentEpochDay() - random.nextInt(random.pick([3, 40])));
        else if (actionType === 8) await startPeriodOnWatch();
        else if (actionType === 9) await removeMarkOnWatch();
        else if (actionType === 10) reopenScreen();
        else if (actionType === 11) switchWatch();
        else watches[wornWatch].behaviour = random.pick(['rejects', 'accepts without response']);
        await advanceTime(random.pick([0, 10, 500, 20_000]));
      }
      await advanceTime(120_000);
      environment.isCloudOffline = false;
      for (const watch of Object.values(watches)) watch.behaviour = 'accepts';
      reopenScreen();
      await advanceTime(120_000);

      const { cycle } = screen.state;
      const currentDays = new Set(getMarkedDays(cycle.marks));
      const lostDays = markedDays.filter((day) => !currentDays.has(day));
      expect(lostDays.filter((lostDay) => !removedDays.some(({ day }) => day === lostDay))).toEqual([]);
      removedDays = removedDays.filter(({ device }) => device !== 'phone' && device !== wornWatch);
      markedDays = [...currentDays];
      expect(await loadMarks(seed)).toEqual(cycle.marks);
      const latestMark = cycle.marks.at(-1);
      expect(environment.uploads.at(-1)?.femaleRecentTime).toBe(_transformFemaleData(cycle).startTime);
      expect(environment.scheduledReminders && parseWatchDays(environment.scheduledReminders).mark).toEqual(
        latestMark,
      );
      if (random.nextInt(2) === 0) {
        // The watch gets a mark that it has missed, or the one before a removed mark, only with the next write.
        void getCycleSync(wornWatch, seed).updateCycle('watchReminders', (current) => ({ ...current }));
        await advanceTime(30_000);
        expect(await getWatchMark()).toEqual(latestMark);
      }
    }
    expect(markedDays.length).toBeGreaterThan(50);
  },
  60_000,
);
