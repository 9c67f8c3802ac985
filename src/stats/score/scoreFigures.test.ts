/*
 * Checks how a live score is combined with the cloud's figures for seven days. The clock is fixed
 * at noon on 10 March 2026, because the results depend on which day is today.
 */
import { liveScore, type PaiStatisticData, scoreFigures } from './scoreFigures';

const now = new Date(2026, 2, 10, 12);
const today = new Date(2026, 2, 10);
const live = liveScore({ currentValue: 9000, lowValue: 4000, mediumValue: 3000, highValue: 2000 });

const dayOf = (logTime: string, val: number) => ({ logTime, val, min: val, medium: 0, max: 0 });
/**
 * Six days of 1000 and a variable last one: `week(5000)` totals 11,000, which is 11 points.
 */
const week = (last: number): PaiStatisticData => ({
  total: { totalPai: 6000 + last },
  pai: [...[4, 5, 6, 7, 8, 9].map((day) => dayOf(`2026-03-0${day}`, 1000)), dayOf('2026-03-10', last)],
});
const shown = ({ total, days }: ReturnType<typeof scoreFigures>) => [
  total,
  days.map(({ points }) => points).join(' '),
];

beforeEach(() => jest.useFakeTimers({ now }));
afterEach(() => jest.useRealTimers());

// The live 9 replaces the cloud's 5 for today: 11 - 5 + 9 = 15, and 8 - 5 + 9 = 12 with few days.
// If the days end on 1 March, the live score must not count.
it.each([
  ['the live score in place of the one in the cloud', week(5000), today, live, 15, '1 1 1 1 1 1 9'],
  ['the cloud alone without a live score', week(5000), today, undefined, 11, '1 1 1 1 1 1 5'],
  [
    'today once, also where only few days have a score',
    { total: { totalPai: 8000 }, pai: [dayOf('2026-03-08', 3000), dayOf('2026-03-10', 5000)] },
    today,
    live,
    12,
    '0 0 0 0 3 0 9',
  ],
  ['the live score when the cloud has nothing', undefined, today, live, 9, '0 0 0 0 0 0 9'],
  [
    'earlier days as they are in the cloud',
    { total: { totalPai: 2000 }, pai: [dayOf('2026-03-01', 2000)] },
    new Date(2026, 2, 1),
    live,
    2,
    '0 0 0 0 0 0 2',
  ],
] as const)('counts %s', (_, data, lastDay, score, total, days) => {
  expect(shown(scoreFigures(data as PaiStatisticData | undefined, lastDay, score))).toEqual([total, days]);
});

it('takes an empty score, and that of yesterday, for none', () => {
  expect(liveScore({})).toBeUndefined();
  // 86,400 seconds are one day, so this is noon yesterday.
  expect(liveScore({ currentValue: 9000, timeStamp: now.getTime() / 1000 - 86_400 })).toBeUndefined();
  // A score of 0 is a valid score, unlike a missing one.
  expect(liveScore({ currentValue: 0, timeStamp: now.getTime() / 1000 })?.total).toBe(0);
});
