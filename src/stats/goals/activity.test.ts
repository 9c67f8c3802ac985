/*
 * Tests how the cloud's records become hourly values, daily totals and shares of the goals. The
 * functions under test are pure, so each test passes records in and compares the result.
 */
import {
  getDailyActivities,
  getGoalProgress,
  type TodayTargetStatisticData,
  toDayActivity,
} from './activity';

/** Returns records in the cloud's order (newest first) from totals in time order. */
const createRecords = (
  ...totals: [time: string, calories: number][]
): TodayTargetStatisticData['count_step'] =>
  totals
    .map(([time, calories]) => ({
      logTime: `2026-03-10 ${time}:00`,
      calories,
      trainingTime: 0,
      standCount: 1,
    }))
    .reverse();

// A bar is the last total of its hour minus that of the hour before, so 13:55 gives 90 - 50 = 40.
// A total below the previous one means that counting restarted, so the 30 counts in full.
it.each([
  [
    'growing totals',
    [
      ['08:00', 100],
      ['09:00', 250],
      ['10:00', 250],
      ['11:00', 400],
    ],
    '08 100, 09 150, 10 0, 11 150',
  ],
  [
    'a counter that was reset',
    [
      ['08:00', 400],
      ['09:00', 30],
    ],
    '08 400, 09 30',
  ],
  [
    'two records in one hour',
    [
      ['12:05', 50],
      ['13:05', 70],
      ['13:55', 90],
    ],
    '12 50, 13 40',
  ],
  ['no records', [], ''],
] as [string, [string, number][], string][])(
  'calculates the hourly values from %s',
  (_, totals, expectedBars) => {
    const { hours } = toDayActivity({ count_step: createRecords(...totals) });
    expect(hours.map(({ time, calories }) => `${time.slice(0, 2)} ${calories}`).join(', ')).toBe(
      expectedBars,
    );
  },
);

it('returns no activity for a day without data', () => {
  expect(toDayActivity()).toEqual({ steps: 0, calories: 0, trainingTime: 0, standCount: 0, hours: [] });
});

it('returns zeros for a day without data, so that each day of a week keeps its position', () => {
  // Values can also arrive as text or be absent: '300' becomes 300 and a missing count becomes 0.
  const [day] = createRecords(['23:55', 300]) ?? [];
  const days = getDailyActivities({
    count_step: [null, { ...day, calories: '300', standCount: undefined } as never],
  });
  expect(days?.map(({ calories, standCount }) => [calories, standCount])).toEqual([
    [0, 0],
    [300, 0],
  ]);
});

it('calculates how much of each daily goal has been reached', () => {
  const goals = { stepValue: 0, distanceValue: 0, kcalValue: 400, exerDuration: 30, standTime: 0 };
  // Shares are not capped, as 45 of 30 minutes gives 1.5. A goal of 0 divides by zero, which gives
  // infinity.
  expect(getGoalProgress({ calories: 100, trainingTime: 45, standCount: 2 }, goals)).toEqual({
    heat: 0.25,
    exercise: 1.5,
    stand: Number.POSITIVE_INFINITY,
  });
});
