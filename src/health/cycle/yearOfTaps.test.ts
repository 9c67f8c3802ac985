/*
 * Plays a simulated year of random taps, watch edits, watch swaps, clock-zone changes and cloud
 * outages against the calendar screen, on fake timers. Two lists carry over from day to day: the
 * days marked at the last check, and the days the user took back since. Each day ends by calming
 * everything down and reopening the screen, and only then compares the marks with those lists, the
 * stored copy, the last upload and the reminders.
 */
import { DataCache } from '../../platform/DataCache';
import { createRandom, defaultTimeZone, setTimeZone } from '../../platform/testing';
import { cycleKeeper } from './CycleKeeper';
import { _transformFemaleData, datesOf, watchDate } from './cycleConfig';
import { today } from './days';
import { loadExchangedDays } from './exchangedDays';
import type { FemaleHealthScreen } from './FemaleHealthScreen';
import { type Marks, markButton } from './marks';
import { loadMarks } from './storedMarks';
import { FakeWatch, openCalendar, Surroundings } from './testing';

/**
 * The async variant lets promise callbacks run between timers, so chains of awaited delays make
 * progress while the fake clock moves.
 */
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

/**
 * Both ends count, hence the + 1: a mark from day 100 to day 104 gives five days, 100 to 104.
 */
const daysOf = (marks: Marks) =>
  marks.flatMap(({ startDate, endDate }) =>
    Array.from({ length: endDate - startDate + 1 }, (_, place) => startDate + place),
  );

/** On both sides of the date line, and where clocks change at midnight. */
const zones = ['Europe/London', 'Pacific/Auckland', 'America/Santiago', 'Africa/Cairo', 'Pacific/Honolulu'];

/**
 * Kept outside the test because reopening replaces it, and the cleanup has to unmount whichever
 * screen is open last.
 */
let screen: FemaleHealthScreen;
afterEach(() => {
  screen.onUnmount();
  setTimeZone(defaultTimeZone);
});

it.each([1, 2])(
  'loses no marked day in a year, and leaves no place behind (%i)',
  async (seed) => {
    jest.useFakeTimers({ now: new Date(2026, 0, 1) });
    // A seeded generator repeats the same sequence of actions, so a failing year can be replayed
    // from its seed.
    const random = createRandom(seed);
    const slow = () => random.pick([0, 5, 200, 200, 3000, 9000]);
    const around = new Surroundings(slow);
    const newWatch = () => Object.assign(new FakeWatch(), { delay: slow });
    const watches = { aa: newWatch(), bb: newWatch() };
    // The surroundings get the same two objects, not copies, so a change of mood or an edit made
    // through `watches` also applies there.
    Object.assign(around.watches, watches);
    let worn: keyof typeof watches = 'aa';
    DataCache.getInstance().femaleHealthPhoneNotifyConfig.isPhoneNotifyOpen = true;
    screen = openCalendar(seed);
    await wait(60_000);

    /** Days that the user has taken back, on the phone or on a watch that the phone has still to hear. */
    let takenBack: { day: number; on: string }[] = [];
    const takeBack = (days: number[], on: string) => {
      takenBack.push(...days.map((day) => ({ day, on })));
    };
    // The expected loss is worked out before the tap, from the marks still on screen: a day that
    // `markButton` would drop counts as taken back by the user.
    const tap = (day: number) => {
      const { marks } = screen.state.cycle;
      const after = new Set(daysOf(markButton(day, marks, 5).marks));
      takeBack(
        daysOf(marks).filter((marked) => !after.has(marked)),
        'phone',
      );
      screen.selectDay(day);
      screen._onRecordButtonClick();
    };
    const markOnWatch = async () => datesOf(watches[worn].config, await loadExchangedDays(seed)).mark;
    // A new mark replaces one that ended at most five days ago, so that one's days count as taken
    // back. If it ended on day 104, this applies on day 109 but no longer on day 110.
    const beginOnWatch = async () => {
      const before = await markOnWatch();
      if (before && today() - before.endDate <= 5) takeBack(daysOf([before]), worn);
      watches[worn].change({
        cycleMarkStartDate: watchDate(today()),
        cycleMarkEndDate: watchDate(today() + 4),
      });
    };
    const removeOnWatch = async () => {
      // Flattening gives a list of one mark, or an empty list if the watch has none.
      takeBack(daysOf([(await markOnWatch()) ?? []].flat()), worn);
      watches[worn].change({ cycleMarkStartDate: '0', cycleMarkEndDate: '0' });
    };
    const openAgain = () => {
      screen.onUnmount();
      screen = openCalendar(seed, worn);
    };
    const changeWatch = () => {
      worn = worn === 'aa' ? 'bb' : 'aa';
      openAgain();
    };

    let marked: number[] = [];
    for (let day = 0; day < 365; day++) {
      if (random.nextInt(10) === 0) setTimeZone(random.pick(zones));
      // `Date` carries surplus days into the next month, so day 31 becomes 1 February. Setting the
      // clock doesn't fire timers; only the waits do.
      jest.setSystemTime(new Date(2026, 0, 1 + day, 9));
      around.isCloudDown = random.nextInt(5) === 0;
      for (let action = random.nextInt(4); action > 0; action--) {
        const kind = random.nextInt(14);
        // The range is drawn first, so taps gather on the last three days while some reach up to
        // 39 days back.
        if (kind < 8) tap(today() - random.nextInt(random.pick([3, 40])));
        else if (kind === 8) await beginOnWatch();
        else if (kind === 9) await removeOnWatch();
        else if (kind === 10) openAgain();
        else if (kind === 11) changeWatch();
        else watches[worn].mood = random.pick(['refuses', 'takes, but fails to say so']);
        // Some of these pauses are shorter than the slow replies, so the next action can begin
        // while an earlier one is still under way.
        await wait(random.pick([0, 10, 500, 20_000]));
      }
      await wait(120_000);
      // From here nothing fails any more, and the reopened screen gets two minutes to catch up, so
      // the checks see a settled state.
      around.isCloudDown = false;
      for (const watch of Object.values(watches)) watch.mood = 'takes';
      openAgain();
      await wait(120_000);

      const { cycle } = screen.state;
      const now = new Set(daysOf(cycle.marks));
      const lost = marked.filter((one) => !now.has(one));
      expect(lost.filter((one) => !takenBack.some(({ day }) => day === one))).toEqual([]);
      // What was taken back on the other watch stays listed, because the phone may not hear of it
      // until that watch is worn again.
      takenBack = takenBack.filter(({ on }) => on !== 'phone' && on !== worn);
      marked = [...now];
      expect(await loadMarks(seed)).toEqual(cycle.marks);
      const latest = cycle.marks.at(-1);
      expect(around.uploads.at(-1)?.femaleRecentTime).toBe(_transformFemaleData(cycle).startTime);
      expect(around.reminders && datesOf(around.reminders).mark).toEqual(latest);
      if (random.nextInt(2) === 0) {
        // The watch hears of what it has missed, or of what comes before a removed mark, with the next write.
        void cycleKeeper(worn, seed).change('watchReminders', (current) => ({ ...current }));
        await wait(30_000);
        expect(await markOnWatch()).toEqual(latest);
      }
    }
    // Without enough marks left at the end, the daily check for lost days would pass while proving
    // little.
    expect(marked.length).toBeGreaterThan(50);
  },
  60_000,
);
