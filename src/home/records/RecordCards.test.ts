/*
 * Feeds hex records to `RecordCards` as a watch or the cloud would deliver them, and checks the
 * home state that results. `record` builds the bytes, `seconds` the times, and `show` passes one
 * list in, with `isServer` telling the source. The clock stands at 15:20 on 10 March 2026, so day
 * 10 is today and day 9 yesterday. Within a test the calls build on each other, since
 * `RecordCards` remembers what the watch has told and what the cloud has taken.
 */
import * as toast from '../../app/widgets/toast';
import { Iot } from '../../platform/native/Iot';
import type { HomeState } from '../homeState';
import { testHome } from '../testing';
import { RecordCards } from './RecordCards';

/**
 * Months count from 0 in `Date`, so 2 is March.
 */
const now = new Date(2026, 2, 10, 15, 20);
const seconds = (...date: [day: number, hour: number]) => new Date(2026, 2, ...date).getTime() / 1000;

/** Numbers of 4 bytes, or of as many as a text after them says. */
function record(...fields: [value: number, bytes?: 1 | 2 | 4][]): string {
  return fields
    .map(([value, bytes = 4]) => {
      // The number is written as 4 little-endian bytes and then cut, which keeps the low ones: 700
      // gives `bc020000`, and with 2 bytes `bc02`.
      const field = Buffer.alloc(4);
      field.writeUInt32LE(value);
      return field.toString('hex', 0, bytes);
    })
    .join('');
}

const sample = (time: number, value: number) => record([time], [value]);

let home: ReturnType<typeof testHome>;
let records: RecordCards;

const show = (functionId: number, isServer: boolean, ...list: string[]) =>
  records._onRefreshWatchData(
    list.map((functionData) => ({ functionId: String(functionId), functionData })),
    isServer,
  );
/**
 * Advancing by 0 ms lets pending promises run, such as those of the request for today's score.
 */
const settle = () => jest.advanceTimersByTimeAsync(0);

beforeEach(() => {
  jest.useFakeTimers({ now });
  home = testHome();
  records = new RecordCards(home);
});

afterEach(() => {
  home.onUnmount();
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('keeps exercise and stand count when a short record lacks them, and all values when it is of yesterday', () => {
  const steps = (time: number, count: number) => record([time], [count], [700], [30, 2]);
  // Only this record carries the two extra fields, 25 and 4. The next one ends before them and
  // must leave them alone, and the 9999 steps of 9 March must change nothing.
  show(86, false, steps(seconds(10, 9), 1000) + record([25, 2], [4, 1]));
  show(86, false, steps(seconds(10, 10), 1100));
  show(86, false, steps(seconds(9, 10), 9999));
  expect(home.state.todayCurrentValue).toMatchObject({
    stepValue: 1100,
    kcalValue: 30,
    exerDuration: 25,
    standTime: 4,
  });
});

it('shows the latest steps of today, wherever they stand among what the watch reports', () => {
  const steps = (time: number, count: number) => record([time], [count], [700], [30, 2]);
  show(86, false, steps(seconds(9, 23), 9999), steps(seconds(10, 9), 1000));
  expect(home.state.todayCurrentValue.stepValue).toBe(1000);
  // The newest record stands first here and still wins; the 1100 steps of 10:00, sent again
  // afterwards, are older than the 1200 of 11:00.
  show(86, false, steps(seconds(10, 11), 1200), steps(seconds(10, 10), 1100), steps(seconds(9, 23), 9999));
  show(86, false, steps(seconds(10, 10), 1100));
  expect(home.state.todayCurrentValue.stepValue).toBe(1200);
});

it('lets the steps go on once a clock that was ahead is put right, but not for a watch that is a little ahead', () => {
  const steps = (hour: number, count: number, ahead = 0) =>
    record([seconds(10, hour) + ahead], [count], [700], [30, 2]);
  // At 15:20 a record of 18:00 is 2 h 40 min ahead, so it gives way to the next one, of 15:20:50.
  // That is only 50 s ahead and keeps its place, so the 1050 steps of 15:00 don't replace it.
  show(86, false, steps(18, 1000));
  show(86, false, steps(15, 1100, 20 * 60 + 50));
  expect(home.state.todayCurrentValue.stepValue).toBe(1100);
  show(86, false, steps(15, 1050));
  expect(home.state.todayCurrentValue.stepValue).toBe(1100);
});

it.each<[number, keyof HomeState]>([
  [83, 'lastTimeHeartRateData'],
  [85, 'lastBloodOxygenData'],
  [157, 'lastStressData'],
])('shows the newest record of function %i from either side', (functionId, card) => {
  const [older, newer] = [sample(seconds(10, 8), 61), sample(seconds(10, 9), 62)];
  show(functionId, false, older, newer);
  expect(home.state).toMatchObject({ [card]: { lastValue: 62, time: seconds(10, 9) * 1000 } });
  show(functionId, false, older);
  expect(home.state).toMatchObject({ [card]: { lastValue: 62 } });
  // In a list of the cloud the first record counts as the newest: with `older` in front the card
  // shows 61, although 62 has the later time.
  show(functionId, true, older, newer);
  expect(home.state).toMatchObject({ [card]: { lastValue: 61 } });
  records._onEmptyWatchData(functionId);
  expect(home.state[card]).toEqual({});
});

describe('the chart of heart rates', () => {
  // Reduces the chart to the hours that have a value, each as hour, lowest and highest rate.
  const drawn = () =>
    home.state.heartRateIllustrationDetail
      .filter(({ maxValue }) => maxValue > 0)
      .map(({ index, minValue, maxValue }) => [index, minValue, maxValue]);
  const day = () => home.state.heartRateIllustrationDetail[0]?.date;

  it('shows the newest day that the cloud has', () => {
    show(
      83,
      true,
      sample(seconds(9, 9), 0),
      sample(seconds(9, 8), 70),
      sample(seconds(9, 8) + 60, 60),
      sample(seconds(8, 7), 50),
    );
    // The 70 of 8:00 and the 60 of 8:01 share hour 8 and give its range. The 50 belongs to an
    // earlier day and is left out; the 0 of 9:00 draws nothing, yet it is the card's last value.
    expect([day(), drawn()]).toEqual(['2026-03-09', [[8, 60, 70]]]);
    expect(home.state.lastTimeHeartRateData.lastValue).toBe(0);
  });

  it('grows with the watch, and begins anew with its next day', () => {
    show(83, false, sample(seconds(9, 8), 70));
    show(83, false, sample(seconds(9, 8) + 60, 80), sample(seconds(9, 9), 66));
    expect([day(), drawn()]).toEqual([
      '2026-03-09',
      [
        [8, 70, 80],
        [9, 66, 66],
      ],
    ]);
    // One list spans two days: the rate of 10 March starts a new chart, and the 71 of 9 March is
    // dropped with the old one.
    show(83, false, sample(seconds(9, 10), 71), sample(seconds(10, 1), 52));
    expect([day(), drawn()]).toEqual(['2026-03-10', [[1, 52, 52]]]);
  });

  it('grows by what the watch brings after the rate of this moment, unless that is of an earlier day', () => {
    records._onGetCurrentHeartValue(sample(seconds(10, 15), 77));
    // Both rates are older than the live 77 of 15:00, so the card keeps 77 while the chart still
    // gains hours 13 and 14. The live rate itself draws no hour 15.
    show(83, false, sample(seconds(10, 13), 70), sample(seconds(10, 14), 66));
    show(83, false, sample(seconds(9, 8), 50));
    expect([day(), drawn()]).toEqual([
      '2026-03-10',
      [
        [13, 70, 70],
        [14, 66, 66],
      ],
    ]);
    expect(home.state.lastTimeHeartRateData.lastValue).toBe(77);
  });
});

it('adds the loads of new workouts to what the cloud knows, and keeps the newest on its card', () => {
  // These fields make 32 bytes, and `load` appends 2 more. The 1800, 300 and 5000 come back on the
  // card as time spent, kcal and value.
  const workout = (day: number, hour: number) =>
    record(
      [seconds(day, hour)],
      [1800, 2],
      [2, 1],
      [120, 1],
      [300, 2],
      [4000],
      [5000],
      [160],
      [0],
      [0],
      [0, 2],
    );
  const load = (value: number) => record([value, 2]);
  home.setState({ trainingLoad: 100 });
  // 100 + 40 + 2 = 142, and the workout of 12:00 takes the card.
  show(87, false, workout(10, 9) + load(40), workout(10, 12) + load(2));
  expect(home.state).toMatchObject({
    trainingLoad: 142,
    exerciseHistoryData: [
      { start: seconds(10, 12) * 1000, exerciseSpendTime: 1800, exerciseKcal: 300, exerciseValue: 5000 },
    ],
  });
  // Only the load of 9 March counts, 142 + 1 = 143: the 500 of 1 March add nothing, and the
  // workout of 8:00 carries no load.
  show(87, false, workout(9, 9) + load(1), workout(1, 9) + load(500), workout(10, 8));
  expect(home.state.trainingLoad).toBe(143);
  expect(home.state.exerciseHistoryData[0]?.start).toBe(seconds(10, 12) * 1000);
  show(87, true, workout(9, 9) + load(40));
  // Putting back the workout list restores the card only; loads are added under 'training load',
  // so the sum stays.
  records.putBack(87);
  expect(home.state.trainingLoad).toBe(143);
  // Until the cloud has a workout, a watch may tell of it with each refresh.
  show(87, false, workout(10, 12) + load(2));
  expect(home.state.trainingLoad).toBe(143);
  // Acts as a new sum from the cloud that lacks the watch's workouts. Their loads, 40 + 2 + 1 =
  // 43, are still untaken, so 90 becomes 133; the workout told twice counts once.
  home.setState({ trainingLoad: 90 });
  records.putBack('training load');
  expect(home.state.trainingLoad).toBe(133);
  show(87, true, workout(9, 9) + load(40));
  expect(home.state.exerciseHistoryData[0]?.start).toBe(seconds(9, 9) * 1000);
});

it('puts back what the watch has told over older answers of the cloud, until that has taken it', () => {
  const [yesterday, today] = [sample(seconds(9, 8), 61), sample(seconds(10, 9), 62)];
  const shown = () => home.state.lastBloodOxygenData.lastValue;
  expect(records.isAhead(85)).toBe(false);
  show(85, false, today);
  // The cloud's list clears what counts as fresh and shows 61; `putBack` then restores the records
  // that the cloud has not taken.
  const answer = () => {
    show(85, true, yesterday);
    records.putBack(85);
    return shown();
  };
  expect(answer()).toBe(62);
  // Taking a record changes neither the cards nor the fresh list, so `isAhead` stays true until
  // the next answer of the cloud.
  records.onTaken([{ deviceId: 'aa:bb', stateList: [{ functionId: 85, identifier: '', data: today }] }]);
  expect(shown()).toBe(62);
  // What the cloud had answered before it took this lacks it.
  expect(records.isAhead(85)).toBe(true);
  expect(answer()).toBe(61);
  expect(records.isAhead(85)).toBe(false);
  // The phone has told of it only after the upload.
  show(85, false, today);
  // The record came in again, but its text is among those taken, so `putBack` skips it and the
  // cloud's 61 stays.
  expect(answer()).toBe(61);
});

describe('the activity score', () => {
  beforeEach(() => {
    jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
    jest
      .spyOn(Iot.devicesManager, 'getCurrentVitalityScore')
      .mockResolvedValue(JSON.stringify({ currentValue: 500, timeStamp: seconds(10, 15) }));
  });

  // The cloud's days show at once as 3000 + 4000 = 7000; the watch's 500 follow when its promises
  // have settled.
  it('is that of six days and of today', async () => {
    show(341, true, sample(seconds(9, 23), 3000), sample(seconds(8, 23), 4000));
    expect(home.state.lastVitalityScoreData.lastValue).toBe(7000);
    await settle();
    expect(home.state.lastVitalityScoreData.lastValue).toBe(7500);
    expect(records.todayVitalityProps.currentValue).toBe(500);
  });

  // An empty answer sets the earlier sum to 0 without a time, so the card waits for the watch's
  // score to supply one.
  it('is that of today when the cloud has none', async () => {
    records._onEmptyWatchData(341);
    await settle();
    expect(home.state.lastVitalityScoreData.lastValue).toBe(500);
  });

  it('forgets the days before when the cloud has none of them any more', async () => {
    show(341, true, sample(seconds(9, 23), 3000));
    await settle();
    records._onEmptyWatchData(341);
    await settle();
    expect(home.state.lastVitalityScoreData.lastValue).toBe(500);
  });

  it('does not mix the days of yesterday with today', async () => {
    show(341, true, sample(seconds(9, 23), 3000));
    await settle();
    // After midnight the earlier sum is out of date, so the card keeps 3500. The next list gives
    // 900 + 3000 = 3900, without the watch's 500, whose time stamp is of 10 March.
    jest.setSystemTime(new Date(2026, 2, 11, 1));
    await records._onRequestCurrentVitalityScore('aa:bb');
    expect(home.state.lastVitalityScoreData).toEqual({ lastValue: 3500, time: seconds(10, 15) * 1000 });
    show(341, true, sample(seconds(10, 23), 900), sample(seconds(9, 23), 3000));
    await settle();
    expect(home.state.lastVitalityScoreData).toEqual({ lastValue: 3900, time: seconds(10, 23) * 1000 });
  });

  it('of a watch that is no longer shown changes nothing', async () => {
    // Not awaited, so that the cards turn to 'cc:dd' before the answer for 'aa:bb' arrives.
    void records._onRequestCurrentVitalityScore('aa:bb');
    home.setState({ cardWatch: 'cc:dd' });
    await settle();
    expect(home.state.lastVitalityScoreData).toEqual({});
  });
});

it('shows the live heart rate, unless the watch is off the wrist', () => {
  records._onGetCurrentHeartValue(sample(seconds(10, 15), 77));
  records._onGetCurrentHeartValue(sample(seconds(10, 16), 0));
  expect(home.state.lastTimeHeartRateData.lastValue).toBe(77);
  // The live 77 is of 15:00: `putBack` restores it over a cloud rate of 14:00, but leaves the 66
  // of 16:00.
  for (const [hour, shown] of [
    [14, 77],
    [16, 66],
  ] as const) {
    show(83, true, sample(seconds(10, hour), 66));
    records.putBack(83);
    expect(home.state.lastTimeHeartRateData.lastValue).toBe(shown);
  }
});

it('says so when it cannot read a function, and not when no card shows it', () => {
  const toastShort = jest.spyOn(toast, 'toastShort').mockImplementation();
  show(84, false, record([seconds(10, 8)], [120, 2], [80, 2]));
  expect(toastShort).not.toHaveBeenCalled();
  // Function 99 has no entry in `cardReaders`, and that is what brings up the toast.
  show(99, false, sample(seconds(10, 8), 1));
  expect(toastShort).toHaveBeenCalledWith('Empty data');
});
