import { DataCache } from '../../platform/DataCache';
import { daysBetween, moveDays, startOfDay } from '../../platform/dates/calendar';
import { randomFrom } from '../../platform/testing';
import { markOf, watchDate } from './cycleConfig';
import type { FemaleHealthScreen } from './FemaleHealthScreen';
import { type Marks, markButton } from './marks';
import { loadMarks } from './storedMarks';
import { FakeWatch, openCalendar, Surroundings } from './testing';

const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const newYear = new Date(2026, 0, 1);

/** Counted from the first of January. */
const daysOf = (marks: Marks) =>
  marks.flatMap(({ startDate, endDate }) =>
    Array.from(
      { length: daysBetween(startDate, endDate) + 1 },
      (_, day) => daysBetween(newYear, startDate) + day,
    ),
  );

let screen: FemaleHealthScreen;
afterEach(() => screen.close());

it.each([1, 2])('loses no marked day in a year, and leaves no place behind (%i)', async (seed) => {
  jest.useFakeTimers({ now: newYear });
  const random = randomFrom(seed);
  const slow = () => random.pick([0, 5, 200, 200, 3000, 9000]);
  const around = new Surroundings(slow);
  const watch = new FakeWatch();
  watch.delay = slow;
  around.watches.aa = watch;
  DataCache.getInstance().femaleHealthPhoneNotifyConfig.isPhoneNotifyOpen = true;
  screen = openCalendar(seed);
  await wait(60_000);

  /** Days that the user, or whoever wears the watch, has taken back. */
  const takenBack = new Set<number>();
  const tap = (day: Date) => {
    const { marks } = screen.state.cycle;
    const after = new Set(daysOf(markButton(day, marks, 5).marks));
    for (const marked of daysOf(marks)) if (!after.has(marked)) takenBack.add(marked);
    screen.selectDay(day);
    screen._onRecordButtonClick();
  };
  const beginOnWatch = (today: Date) => {
    const known = [markOf(watch.config).mark ?? [], screen.state.cycle.marks].flat();
    for (const replaced of daysOf(known.filter(({ endDate }) => endDate >= today))) takenBack.add(replaced);
    watch.change({
      cycleMarkStartDate: watchDate(today),
      cycleMarkEndDate: watchDate(moveDays(today, 4)),
    });
  };
  const openAgain = () => {
    screen.close();
    screen = openCalendar(seed);
  };

  let marked: number[] = [];
  for (let day = 0; day < 365; day++) {
    jest.setSystemTime(new Date(2026, 0, 1 + day, 9));
    const today = startOfDay(Date.now());
    takenBack.clear();
    for (let action = random.below(4); action > 0; action--) {
      const kind = random.below(12);
      if (kind < 8) tap(moveDays(today, -random.below(random.pick([3, 40]))));
      else if (kind === 8) beginOnWatch(today);
      else if (kind === 9) openAgain();
      else watch.mood = random.pick(['refuses', 'takes, but fails to say so']);
      await wait(random.pick([0, 10, 500, 20_000]));
    }
    await wait(120_000);
    watch.mood = 'takes';
    openAgain();
    await wait(60_000);

    const { config, marks } = screen.state.cycle;
    const now = new Set(daysOf(marks));
    expect(marked.filter((one) => !now.has(one) && !takenBack.has(one))).toEqual([]);
    marked = [...now];
    expect(await loadMarks(seed)).toEqual(marks);
    const { mark } = markOf(watch.config);
    expect(mark).toEqual(marks.at(-1));
    const start = marks.length > 0 ? config.cycleMarkStartDate : config.cycleStartDate;
    expect(around.uploads.at(-1)?.femaleRecentTime).toBe(`${start}000`);
    expect(around.reminders && markOf(around.reminders).mark).toEqual(mark);
  }
  expect(marked.length).toBeGreaterThan(50);
});
