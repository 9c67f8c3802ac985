/*
 * Checks the calculation that merges the watch's score for today into the cloud's seven days, and
 * the parsing that decides whether the watch's report counts. The clock is fixed, since both
 * compare dates with the current day.
 */
import { type PaiStatisticData, parseWatchScore, summarizeScores } from './summarizeScores';

const now = new Date(2026, 2, 10, 12);
const today = new Date(2026, 2, 10);
/**
 * Without a `timeStamp`, the report is taken as today's.
 */
const watchScore = parseWatchScore({
  currentValue: 9000,
  lowValue: 4000,
  mediumValue: 3000,
  highValue: 2000,
});

const createDay = (logTime: string, val: number) => ({ logTime, val, min: val, medium: 0, max: 0 });
const createWeek = (lastPoints: number): PaiStatisticData => ({
  total: { totalPai: 6000 + lastPoints },
  pai: [
    ...[4, 5, 6, 7, 8, 9].map((day) => createDay(`2026-03-0${day}`, 1000)),
    createDay('2026-03-10', lastPoints),
  ],
});
/**
 * Joins the points into one string, so a row of the table shows the seven days at a glance, the
 * last day at the end.
 */
const getShownValues = ({ total, days }: ReturnType<typeof summarizeScores>) => [
  total,
  days.map(({ points }) => points).join(' '),
];

beforeEach(() => jest.useFakeTimers({ now }));

// The total changes by the difference for today: 11 + (9 - 5) = 15. Without a cloud score it is 0
// + (9 - 0) = 9. For days that end on 1 March the difference is 0, so the total stays 2.
it.each([
  ["the watch's score in place of the cloud's", createWeek(5000), today, watchScore, 15, '1 1 1 1 1 1 9'],
  [
    "the cloud's score if there is none from the watch",
    createWeek(5000),
    today,
    undefined,
    11,
    '1 1 1 1 1 1 5',
  ],
  [
    "today's score only once, even if few days have a score",
    { total: { totalPai: 8000 }, pai: [createDay('2026-03-08', 3000), createDay('2026-03-10', 5000)] },
    today,
    watchScore,
    12,
    '0 0 0 0 3 0 9',
  ],
  ["the watch's score if the cloud has none", undefined, today, watchScore, 9, '0 0 0 0 0 0 9'],
  [
    "the cloud's scores for earlier days",
    { total: { totalPai: 2000 }, pai: [createDay('2026-03-01', 2000)] },
    new Date(2026, 2, 1),
    watchScore,
    2,
    '0 0 0 0 0 0 2',
  ],
] as const)('summarizes seven days with %s', (_, data, lastDay, score, total, days) => {
  expect(getShownValues(summarizeScores(data as PaiStatisticData | undefined, lastDay, score))).toEqual([
    total,
    days,
  ]);
});

it("ignores the watch's score if it is empty or from yesterday", () => {
  expect(parseWatchScore({})).toBeUndefined();
  // One day of 86,400 seconds before noon is yesterday, so the report is dropped despite its
  // score.
  expect(parseWatchScore({ currentValue: 9000, timeStamp: now.getTime() / 1000 - 86_400 })).toBeUndefined();
  expect(parseWatchScore({ currentValue: 0, timeStamp: now.getTime() / 1000 })?.total).toBe(0);
});
