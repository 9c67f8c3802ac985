/*
 * Checks how CardRecords turns hex records from the watch and the cloud into the state of the home
 * cards. Tests feed in records through showRecords, or call the methods for live heart rates,
 * uploads and vitality scores directly, then read the result from homeScreen.state. The clock
 * stands at 15:20 on 10 March 2026, so "today" and "ahead" are relative to that moment unless a
 * test moves it. The screen and CardRecords are new for each test, but calls within a test build
 * on the state left by earlier ones, so their order matters.
 */
import * as toast from '../../app/widgets/toast';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { createEmptyCards, type HomeState } from '../homeState';
import { createHexRecord, createTestHomeScreen } from '../testing';
import { CardRecords } from './CardRecords';

const now = new Date(2026, 2, 10, 15, 20);
/**
 * The month is fixed to March (index 2), so getSeconds(10, 9) is 09:00 local time on 10 March.
 * Records carry seconds, while the state and Date use milliseconds, hence the factors of 1000 in
 * the expectations.
 */
const getSeconds = (...date: [day: number, hour: number]) => new Date(2026, 2, ...date).getTime() / 1000;

const createSample = (time: number, value: number) => createHexRecord([time], [value]);

let homeScreen: ReturnType<typeof createTestHomeScreen>;
let cardRecords: CardRecords;

/**
 * Passes the strings as separate records of one type in a single call. Strings joined with + form
 * one longer record instead.
 */
const showRecords = (recordType: number, isFromCloud: boolean, ...hexRecords: string[]) =>
  cardRecords._onRefreshWatchData(
    hexRecords.map((functionData) => ({ functionId: String(recordType), functionData })),
    isFromCloud,
  );
/**
 * Advancing by 0 ms leaves the clock as it is but lets pending promises settle. Tests need it
 * because showEarlierScores starts the request for today's score without returning its promise.
 */
const waitForUpdates = () => jest.advanceTimersByTimeAsync(0);

beforeEach(() => {
  jest.useFakeTimers({ now });
  homeScreen = createTestHomeScreen();
  cardRecords = new CardRecords(homeScreen);
});

afterEach(() => homeScreen.onUnmount());

// The second record ends before the exercise and standing values, so 25 and 4 must survive from
// the first one while the steps rise to 1100. The 9999 steps are from 9 March and must not show.
it('keeps values that a short record lacks, and ignores records from yesterday', () => {
  const createSteps = (time: number, count: number) => createHexRecord([time], [count], [700], [30, 2]);
  showRecords(86, false, createSteps(getSeconds(10, 9), 1000) + createHexRecord([25, 2], [4, 1]));
  showRecords(86, false, createSteps(getSeconds(10, 10), 1100));
  showRecords(86, false, createSteps(getSeconds(9, 10), 9999));
  expect(homeScreen.state.todayCurrentValue).toMatchObject({
    stepValue: 1100,
    kcalValue: 30,
    exerDuration: 25,
    standTime: 4,
  });
});

it("shows today's latest steps, whatever the order of the watch's records", () => {
  const createSteps = (time: number, count: number) => createHexRecord([time], [count], [700], [30, 2]);
  showRecords(86, false, createSteps(getSeconds(9, 23), 9999), createSteps(getSeconds(10, 9), 1000));
  expect(homeScreen.state.todayCurrentValue.stepValue).toBe(1000);
  showRecords(
    86,
    false,
    createSteps(getSeconds(10, 11), 1200),
    createSteps(getSeconds(10, 10), 1100),
    createSteps(getSeconds(9, 23), 9999),
  );
  // 10:00 is older than the 11:00 record on the card, so 1200 stays although this record arrives
  // later.
  showRecords(86, false, createSteps(getSeconds(10, 10), 1100));
  expect(homeScreen.state.todayCurrentValue.stepValue).toBe(1200);
  // After a flight, the watch may start to count again on the same day.
  showRecords(86, false, createSteps(getSeconds(10, 12), 5));
  // A count of 5 replaces 1200 because its record is from 12:00: the time decides, not the higher
  // count.
  expect(homeScreen.state.todayCurrentValue.stepValue).toBe(5);
});

it('shows new values after the clock of a watch was corrected, or if the time of a record is the end of its day', () => {
  const createStepsAt = (hour: number, count: number) =>
    createHexRecord([getSeconds(10, hour)], [count], [700], [30, 2]);
  const nowSeconds = now.getTime() / 1000;
  // Both step records carry the same time, 23:00, so a record must also replace one of equal time,
  // or the card would stay at 1000.
  showRecords(86, false, createStepsAt(23, 1000));
  showRecords(83, false, createSample(nowSeconds + 2400, 61));
  jest.setSystemTime(now.getTime() + 60_000);
  showRecords(86, false, createStepsAt(23, 1100));
  // This sample is from 15:20:30, the previous one claimed 16:00. Comparing those two times alone
  // would keep 61, so a time ahead of the phone's clock must not block later values.
  showRecords(83, false, createSample(nowSeconds + 30, 62));
  expect(homeScreen.state.todayCurrentValue.stepValue).toBe(1100);
  expect(homeScreen.state.lastTimeHeartRateData.lastValue).toBe(62);
});

describe('if a watch sends records with a wrong date, or damaged ones', () => {
  // 600 seconds after the epoch is still at the start of 1970, as from a watch whose clock was
  // never set.
  const [in1970, tomorrow] = [600, getSeconds(11, 9)];
  /** Creates records of today whose times and values are correct, and others with the value 99. */
  const createRecords = (createRecord: (time: number, value: number) => string) => [
    createRecord(tomorrow, 99),
    createRecord(getSeconds(10, 15), 62),
    createRecord(getSeconds(10, 15) + 1, 99).slice(0, 14),
    createRecord(getSeconds(10, 9), 61),
    createRecord(in1970, 99),
  ];
  const createSteps = (time: number, count: number) => createHexRecord([time], [count], [700], [30, 2]);
  const createWorkout = (time: number, seconds: number) =>
    createHexRecord([time], [seconds, 2], [2, 1], [120, 1], [300, 2]);

  // Each row gives a name, a record type, a function that creates a record and one that reads the
  // card's value. The one for steps turns 0 into undefined, so that the check for an empty card
  // works for each row.
  it.each<[string, number, (time: number, value: number) => string, (state: HomeState) => unknown]>([
    ['heart rate', 83, createSample, ({ lastTimeHeartRateData }) => lastTimeHeartRateData.lastValue],
    ['blood oxygen', 85, createSample, ({ lastBloodOxygenData }) => lastBloodOxygenData.lastValue],
    ['stress', 157, createSample, ({ lastStressData }) => lastStressData.lastValue],
    ['steps', 86, createSteps, ({ todayCurrentValue }) => todayCurrentValue.stepValue || undefined],
    ['workouts', 87, createWorkout, ({ exerciseHistoryData }) => exerciseHistoryData[0]?.exerciseSpendTime],
  ])('the card for %s shows the newest correct record', (_, recordType, createRecord, getValue) => {
    showRecords(recordType, false, createRecord(tomorrow, 99), createRecord(in1970, 99));
    expect(getValue(homeScreen.state)).toBeUndefined();
    // 62 from 15:00 has to win over 61 from 09:00. The damaged record claims to be one second
    // newer than 62, but is cut to 14 hex digits, so choosing by time alone would pick the wrong
    // one.
    const records = createRecords(createRecord);
    showRecords(recordType, false, ...records);
    expect(getValue(homeScreen.state)).toBe(62);
    // Empties the cards first, so that the 62 expected below must come from the cloud's records
    // and can't be left over from the watch's.
    homeScreen.setState(createEmptyCards());
    // The cloud returns steps and workouts until the end of today.
    showRecords(recordType, true, createRecord(getSeconds(10, 23), 99), ...records.slice(1));
    expect(getValue(homeScreen.state)).toBe(62);
    // The clock of a watch may be some minutes ahead.
    showRecords(recordType, false, createRecord(now.getTime() / 1000 + 300, 63));
    // The record is from 15:25, five minutes ahead of the phone, and still counts as the newest.
    expect(getValue(homeScreen.state)).toBe(63);
  });

  it('the heart rate chart and the training load leave out the wrong days', () => {
    showRecords(83, false, ...createRecords(createSample));
    const chart = homeScreen.state.heartRateIllustrationDetail;
    expect(chart.filter(({ maxValue }) => maxValue > 0).map(({ index }) => index)).toEqual([9, 15]);
    // The seven filler fields stand for the workout's other values, between its start and its
    // training load of 40.
    const workout = createHexRecord([tomorrow], ...Array(7).fill([1]), [40, 2]);
    showRecords(87, false, workout);
    expect(homeScreen.state.trainingLoad).toBe(0);
  });

  it("shows a live heart rate with the phone's time, even if the watch is some minutes ahead", () => {
    // The first two times are on another day, so the phone's time replaces them. 16:00 is today,
    // so there it is getValueTime that has to bring the time back to 15:20.
    for (const time of [in1970, tomorrow, getSeconds(10, 16)]) {
      cardRecords._onGetCurrentHeartValue(createSample(time, 77));
      expect(homeScreen.state.lastTimeHeartRateData).toEqual({ lastValue: 77, time: now.getTime() });
    }
  });
});

it.each<[number, keyof HomeState]>([
  [83, 'lastTimeHeartRateData'],
  [85, 'lastBloodOxygenData'],
  [157, 'lastStressData'],
])('shows the newest record of type %i from the watch or the cloud', (recordType, stateKey) => {
  const [older, newer] = [createSample(getSeconds(10, 8), 61), createSample(getSeconds(10, 9), 62)];
  showRecords(recordType, false, older, newer);
  expect(homeScreen.state).toMatchObject({ [stateKey]: { lastValue: 62, time: getSeconds(10, 9) * 1000 } });
  showRecords(recordType, false, older);
  expect(homeScreen.state).toMatchObject({ [stateKey]: { lastValue: 62 } });
  // The response to a request from before the upload.
  showRecords(recordType, true, older);
  expect(homeScreen.state).toMatchObject({ [stateKey]: { lastValue: 62 } });
});

describe('the heart rate chart', () => {
  // Hours without a heart rate have a maximum of 0 and are left out. The rest become [hour,
  // lowest, highest].
  const getChartRanges = () =>
    homeScreen.state.heartRateIllustrationDetail
      .filter(({ maxValue }) => maxValue > 0)
      .map(({ index, minValue, maxValue }) => [index, minValue, maxValue]);
  const getChartDate = () => homeScreen.state.heartRateIllustrationDetail[0]?.date;

  it('shows the newest day from the cloud', () => {
    showRecords(
      83,
      true,
      createSample(getSeconds(9, 9), 0),
      createSample(getSeconds(9, 8), 70),
      createSample(getSeconds(9, 8) + 60, 60),
      createSample(getSeconds(8, 7), 50),
    );
    // The newest day is 9 March, so the 50 from 8 March is left out. At 08:00, 70 and 60 give the
    // range 60 to 70. The 0 from 09:00 adds no hour to the chart, yet the card shows it as the
    // latest value.
    expect([getChartDate(), getChartRanges()]).toEqual(['2026-03-09', [[8, 60, 70]]]);
    expect(homeScreen.state.lastTimeHeartRateData.lastValue).toBe(0);
  });

  it('adds heart rates from the watch, and starts again on a new day', () => {
    showRecords(83, false, createSample(getSeconds(9, 8), 70));
    showRecords(83, false, createSample(getSeconds(9, 8) + 60, 80), createSample(getSeconds(9, 9), 66));
    expect([getChartDate(), getChartRanges()]).toEqual([
      '2026-03-09',
      [
        [8, 70, 80],
        [9, 66, 66],
      ],
    ]);
    // One call can span midnight: the 71 from 9 March disappears with its day, and the chart holds
    // just the 52 from 10 March.
    showRecords(83, false, createSample(getSeconds(9, 10), 71), createSample(getSeconds(10, 1), 52));
    expect([getChartDate(), getChartRanges()]).toEqual(['2026-03-10', [[1, 52, 52]]]);
  });

  it('adds recorded heart rates that arrive after a newer live one, unless they are from an earlier day', () => {
    // A live value only sets the latest heart rate, so the chart has no entry for 15:00. The
    // records from 13:00 and 14:00 must still reach the chart, although they are too old to
    // replace 77.
    cardRecords._onGetCurrentHeartValue(createSample(getSeconds(10, 15), 77));
    showRecords(83, false, createSample(getSeconds(10, 13), 70), createSample(getSeconds(10, 14), 66));
    showRecords(83, false, createSample(getSeconds(9, 8), 50));
    expect([getChartDate(), getChartRanges()]).toEqual([
      '2026-03-10',
      [
        [13, 70, 70],
        [14, 66, 66],
      ],
    ]);
    expect(homeScreen.state.lastTimeHeartRateData.lastValue).toBe(77);
  });
});

it("adds the training load of new workouts to the cloud's value, and shows the latest workout", () => {
  const createWorkout = (day: number, hour: number) =>
    createHexRecord(
      [getSeconds(day, hour)],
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
  const createTrainingLoad = (value: number) => createHexRecord([value, 2]);
  homeScreen.setState({ trainingLoad: 100 });
  showRecords(
    87,
    false,
    createWorkout(10, 9) + createTrainingLoad(40),
    createWorkout(10, 12) + createTrainingLoad(2),
  );
  // The load is 100 + 40 + 2 = 142, since no workout was on the card and both count as new. The
  // load has to be added before the card gets the new workouts, because the start of the one shown
  // is the limit for what is new.
  expect(homeScreen.state).toMatchObject({
    trainingLoad: 142,
    exerciseHistoryData: [
      { start: getSeconds(10, 12) * 1000, exerciseSpendTime: 1800, exerciseKcal: 300, exerciseValue: 5000 },
    ],
  });
  // These workouts are older, so the cloud's value may contain them already.
  showRecords(
    87,
    false,
    createWorkout(9, 9) + createTrainingLoad(1),
    createWorkout(10, 12) + createTrainingLoad(2),
  );
  // A workout from the cloud changes the card but not the load, even if it is newer.
  showRecords(87, true, createWorkout(10, 14) + createTrainingLoad(40));
  expect(homeScreen.state.trainingLoad).toBe(142);
  expect(homeScreen.state.exerciseHistoryData[0]?.start).toBe(getSeconds(10, 14) * 1000);
});

it('adds no training load from more than a week ago', () => {
  showRecords(87, false, createHexRecord([getSeconds(1, 9)], ...Array(7).fill([1]), [40, 2]));
  expect(homeScreen.state.trainingLoad).toBe(0);
});

it('shows uploaded records only if they are from the selected watch', () => {
  const upload = (deviceId: string, value: number) => {
    const data = createSample(getSeconds(10, 9), value);
    // The functionId is a number here, unlike in showRecords, because showUploadedRecords compares
    // it strictly with the numeric keys of recordParsers.
    cardRecords.showUploadedRecords([{ deviceId, stateList: [{ functionId: 85, identifier: '', data }] }]);
    return homeScreen.state.lastBloodOxygenData.lastValue;
  };
  expect([upload('cc:dd', 97), upload('aa:bb', 98)]).toEqual([undefined, 98]);
});

describe('the vitality score', () => {
  const showEarlierScores = (...hexRecords: string[]) =>
    cardRecords.showEarlierScores(hexRecords.map((functionData) => ({ functionId: '341', functionData })));

  beforeEach(() => {
    jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
    // The native call returns JSON text, which is parsed before use. Its score of 500 is from
    // 15:00 on 10 March and stays the same when a test moves the clock.
    jest
      .spyOn(Iot.devicesManager, 'getCurrentVitalityScore')
      .mockResolvedValue(JSON.stringify({ currentValue: 500, timeStamp: getSeconds(10, 15) }));
  });

  it('is the sum of the last six days and today', async () => {
    showEarlierScores(createSample(getSeconds(9, 23), 3000), createSample(getSeconds(8, 23), 4000));
    // The cloud's sum, 3000 + 4000, shows at once. The watch's 500 is added only after its
    // asynchronous answer.
    expect(homeScreen.state.lastVitalityScoreData.lastValue).toBe(7000);
    await waitForUpdates();
    expect(homeScreen.state.lastVitalityScoreData.lastValue).toBe(7500);
    expect(cardRecords.todayVitalityProps.currentValue).toBe(500);
  });

  it('is also sent to its open screen', async () => {
    const onScore = jest.fn();
    const subscription = appEvents.addListener('VitalityScoreReceived', onScore);
    // No earlier scores are loaded, so the card isn't updated, but the event must be sent anyway.
    await cardRecords._onRequestCurrentVitalityScore(homeScreen.getCardDataDeviceId);
    subscription.remove();
    expect(onScore).toHaveBeenCalledWith(expect.objectContaining({ currentValue: 500 }));
  });

  it("is today's score if the cloud has no earlier ones", async () => {
    // An empty list still counts as loaded, with a sum of 0. Without this call the card would keep
    // waiting for the cloud.
    showEarlierScores();
    await waitForUpdates();
    expect(homeScreen.state.lastVitalityScoreData.lastValue).toBe(500);
  });

  it('drops the earlier days when the cloud no longer has them', async () => {
    showEarlierScores(createSample(getSeconds(9, 23), 3000));
    await waitForUpdates();
    // The new list replaces the old sum instead of adding to it, so 3500 becomes 0 + 500.
    showEarlierScores();
    await waitForUpdates();
    expect(homeScreen.state.lastVitalityScoreData.lastValue).toBe(500);
  });

  it("does not add today's score to a sum from yesterday", async () => {
    showEarlierScores(createSample(getSeconds(9, 23), 3000));
    await waitForUpdates();
    jest.setSystemTime(new Date(2026, 2, 11, 1));
    await cardRecords._onRequestCurrentVitalityScore('aa:bb');
    // The sum was loaded on 10 March, so on 11 March the card isn't recalculated and keeps 3000 +
    // 500 with its old time.
    expect(homeScreen.state.lastVitalityScoreData).toEqual({
      lastValue: 3500,
      time: getSeconds(10, 15) * 1000,
    });
    showEarlierScores(createSample(getSeconds(10, 23), 900), createSample(getSeconds(9, 23), 3000));
    await waitForUpdates();
    // The cloud now has 900 for 10 March. The watch's 500 is from that same day, so adding it
    // would count the day twice: 900 + 3000 = 3900.
    expect(homeScreen.state.lastVitalityScoreData).toEqual({
      lastValue: 3900,
      time: getSeconds(10, 23) * 1000,
    });
  });

  it('ignores the score of a watch that is no longer selected', async () => {
    showEarlierScores();
    // Not awaited, so that the watch is switched while the answer is pending. Both this request
    // and the one from showEarlierScores then find another selected watch and drop their score.
    void cardRecords._onRequestCurrentVitalityScore('aa:bb');
    homeScreen.setState({ cardWatchMac: 'cc:dd' });
    await waitForUpdates();
    expect(homeScreen.state.lastVitalityScoreData).toEqual({});
  });
});

it("shows the live heart rate, unless the watch isn't worn", () => {
  cardRecords._onGetCurrentHeartValue(createSample(getSeconds(10, 15), 77));
  cardRecords._onGetCurrentHeartValue(createSample(getSeconds(10, 16), 0));
  expect(homeScreen.state.lastTimeHeartRateData.lastValue).toBe(77);
  // The 0 must not replace 77, nor leave its time of 16:00 behind. A record from 14:00 is older
  // than the live value from 15:00, one from 16:00 is newer.
  for (const [hour, expectedValue] of [
    [14, 77],
    [16, 66],
  ] as const) {
    showRecords(83, true, createSample(getSeconds(10, hour), 66));
    expect(homeScreen.state.lastTimeHeartRateData.lastValue).toBe(expectedValue);
  }
});

it('shows an error for an unknown type of record, but not for one that no card shows', () => {
  const toastShort = jest.spyOn(toast, 'toastShort').mockImplementation();
  showRecords(84, false, createHexRecord([getSeconds(10, 8)], [120, 2], [80, 2]));
  showRecords(88, false, createHexRecord([getSeconds(9, 23)], [getSeconds(10, 7)], [0], [0], [0, 2]));
  expect(toastShort).not.toHaveBeenCalled();
  // Type 99 has no entry in recordParsers, which is what leads to the message.
  showRecords(99, false, createSample(getSeconds(10, 8), 1));
  expect(toastShort).toHaveBeenCalledWith('Empty data');
});
