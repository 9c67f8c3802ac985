/*
 * Uploads encoded watch records to a test server over its HTTP routes, then checks the statistics
 * that come back for days, weeks and longer periods. Before each test a new server starts, and one
 * phone signs in, sets its time zone to Berlin and adds a watch. The helpers share `server` and
 * `phone`, so they only work once that setup has run. Times are written as local times in March
 * 2026 and converted to Unix seconds, while the expected values are worked out by hand from the
 * uploaded records.
 */
import {
  encodeActivityTotals,
  encodeSample,
  encodeSleep,
  encodeVitalityScore,
  encodeWorkout,
  SleepStage,
} from '../watch/encodeRecords';
import { TestCloud, type TestPhone } from './testing/TestCloud';

const MAC = 'a1b2c3d4e5f6';
const { deep, light, rem, awake } = SleepStage;

let server: TestCloud;
let phone: TestPhone;

beforeEach(async () => {
  server = await TestCloud.start();
  phone = await server.createLoggedInPhone('ann@example.org');
  // This isn't the time zone of the computer. Summer time starts on 29 March 2026.
  await phone.sendRequest('POST', '/vm/v4/watch/user/timezone?timezone=Europe/Berlin');
  await phone.addWatch(MAC);
});
afterEach(() => server.stop());

/** Converts a local time in March 2026 ("10 21:00") to Unix seconds. */
function toUnixSeconds(text: string): number {
  // Berlin is one hour ahead of UTC, and two from 29 March, so "10 21:00" becomes 20:00 UTC and
  // "29 23:55" becomes 21:55 UTC. The whole of the 29th counts as summer time, which fits only
  // times after that night's clock change. `Date.UTC` counts months from 0, so 2 is March, and it
  // accepts an hour of -1: "10 00:00" becomes 23:00 UTC on the 9th.
  const [day = 0, hour = 0, minute = 0] = text.split(/[ :]/).map(Number);
  return Date.UTC(2026, 2, day, hour - (day >= 29 ? 2 : 1), minute) / 1000;
}

/**
 * The function ID tells the server what the records hold. The tests use 83 for heart rates, 86 for
 * activity totals, 87 for workouts, 88 for sleep and 341 for vitality scores.
 */
const uploadRecords = (functionId: number, ...data: string[]) => uploadWatchRecords(MAC, functionId, data);

function uploadWatchRecords(deviceId: string, functionId: number, data: readonly string[]) {
  // All records go into one request, each as its own state with the same function ID.
  const stateList = data.map((text) => ({ functionId, identifier: '', data: text }));
  return phone.sendRequest('POST', '/vm/v4/watch/device/function/batchReport', [{ deviceId, stateList }]);
}

async function loadStatistics(functionId: number, condition: string, date: string) {
  const url = `/vm/v4/watch/user/function/${functionId}/log/${condition}?date=${date}&deviceId=${MAC}`;
  return (await phone.sendRequest<Record<string, unknown>>('GET', url)).data;
}

/**
 * The range is sent in milliseconds, unlike the seconds inside the records. For activity, a
 * `dateType` of 1 returns the single records of one day, while the default of 2 returns one entry
 * per day.
 */
async function loadDailyStatistics(subject: string, from: string, to: string, dateType = 2) {
  const range = `startTime=${toUnixSeconds(from) * 1000}&endTime=${toUnixSeconds(to) * 1000}`;
  const url = `/quorvan/v4/watch/user/${subject}/statistics/day?${range}&dateType=${dateType}&deviceId=${MAC}`;
  return (await phone.sendRequest<Record<string, unknown>>('GET', url)).data;
}

function createNight(start: string, ...stages: [SleepStage, number][]): string {
  // The stages follow each other without gaps: each one starts where the previous one ended, so
  // only the start of the night has to be given.
  let time = toUnixSeconds(start);
  const items = stages.map(([stage, minutes]) => {
    const item = { stage, start: time, minutes };
    time += minutes * 60;
    return item;
  });
  return encodeSleep(items, 90);
}

test('returns heart rates by day and week, without measurements that found no pulse', async () => {
  // The records at 23:59 and 00:00 lie on either side of local midnight. A server that split the
  // days in UTC would put them in the same day.
  await uploadRecords(
    83,
    encodeSample(toUnixSeconds('10 00:00'), 50),
    encodeSample(toUnixSeconds('10 12:00'), 0),
    encodeSample(toUnixSeconds('10 23:59'), 71),
    encodeSample(toUnixSeconds('11 00:00'), 100),
  );
  // The average of 50 and 71 is 60.5, rounded up to 61. The value of 0 is missing from the count,
  // the minimum and the list.
  expect(await loadStatistics(83, 'days', '2026-03-10')).toEqual({
    functionId: 83,
    total: { totalAvg: 61, totalMax: 71, totalMin: 50 },
    heart_rate: [
      {
        index: 1,
        count: 2,
        avg: 61,
        dataList: [
          { logTime: '2026-03-10 00:00:00', val: 50 },
          { logTime: '2026-03-10 23:59:00', val: 71 },
        ],
      },
    ],
  });

  // 15 March 2026 is a Sunday, so the week runs from Monday the 9th and the 10th is its second
  // entry. The weekly average comes from the single measurements: (50 + 71 + 100) / 3 gives 74,
  // whereas averaging the two daily values would give about 81.
  const week = await loadStatistics(83, 'weeks', '2026-03-15');
  expect(week.total).toEqual({ totalAvg: 74, totalMax: 100, totalMin: 50 });
  expect((week.heart_rate as { index: number; avg?: number }[]).map(({ avg }) => avg)).toEqual([
    undefined,
    61,
    100,
    undefined,
    undefined,
    undefined,
    undefined,
  ]);
  // A period without records has an empty list and no `total` at all.
  expect(await loadStatistics(83, 'months', '2026-02-01')).toEqual({ functionId: 83, heart_rate: [] });
});

// The nights end at 01:00, 07:00 and 02:00. The first has three of its four hours before midnight
// and the second has seven of its eight after it. The third has two on each side, and such a tie
// goes to the day on which the night began.
test.each([
  ['that is mostly before midnight', '10 21:00', 240, '2026-03-10'],
  ['that is mostly after midnight', '10 23:00', 480, '2026-03-11'],
  ['with equal parts before and after midnight', '10 22:00', 240, '2026-03-10'],
])('counts a night %s for one day only', async (_name, start, minutes, date) => {
  await uploadRecords(88, createNight(start, [light, minutes]));
  expect((await loadStatistics(88, 'days', date)).sleep_data).toHaveLength(1);
  // Checking the neighbouring day as well shows that the night isn't counted twice.
  const otherDate = date === '2026-03-10' ? '2026-03-11' : '2026-03-10';
  expect(await loadStatistics(88, 'days', otherDate)).toEqual({ functionId: 88, sleep_data: [] });
});

test('keeps the parts of an interrupted night together, and separates naps from it', async () => {
  // The first part ends at 23:30 on the 10th, so by itself it would belong to that day. It counts
  // for the 11th because the night goes on at 00:30, after a gap of one hour.
  await uploadRecords(
    88,
    createNight('10 22:00', [light, 60], [deep, 30]),
    createNight('11 00:30', [deep, 120], [rem, 60], [awake, 30], [light, 120]),
    createNight('11 14:00', [light, 30]),
  );
  const day = await loadStatistics(88, 'days', '2026-03-11');
  expect(day.sleep_data).toMatchObject([
    { startTime: '2026-03-10 22:00:00', endTime: '2026-03-10 23:30:00', deepSleepTime: 1800 },
    { startTime: '2026-03-11 00:30:00', wideAwakeTime: 1800 },
    { startTime: '2026-03-11 14:00:00', sleepStages: [{ stageDuration: 30, stageSleepType: 2 }] },
  ]);
  // The two parts last 90 and 330 minutes, which makes 420 for the night, including the 30 minutes
  // awake. The nap raises the total to 450. Deep sleep is 30 + 120 = 150 minutes, a third of those
  // 450.
  expect(day.total).toMatchObject({
    totalSleepTime: '07时30分',
    totalNightSleepTime: '07时00分',
    totalDeepSleepTime: '02时30分',
    totalDeepSleepRatio: '33%',
  });

  // The second night lasts 450 minutes. The averages only include the two days with sleep: (450 +
  // 450) / 2 = 450 in total, and (420 + 450) / 2 = 435 minutes, or 7:15, for the nights.
  await uploadRecords(88, createNight('12 00:00', [light, 450]));
  const week = await loadStatistics(88, 'weeks', '2026-03-11');
  expect(week.total).toMatchObject({ totalSleepAvg: 450, totalNightSleepTime: '07时15分' });
  expect(week.sleep_data).toHaveLength(7);
  // Wednesday the 11th is the third day of the week. Its deep sleep is in seconds (150 minutes are
  // 9000), but its nap time is in minutes.
  expect(week.sleep_data).toMatchObject({ 2: { index: 3, deepSleepTime: 9000, smallSleepTime: 30 } });
});

test('returns the running activity totals of a day, and one entry per day for a longer period', async () => {
  const createTotals = (time: string, steps: number) =>
    encodeActivityTotals({
      time: toUnixSeconds(time),
      steps,
      distance: steps,
      kilocalories: steps / 10,
      exerciseMinutes: 3,
      standHours: 2,
    });
  // The totals keep running during a day, so the record of 20:00 already contains the steps of
  // 09:00. The day therefore has 8000 steps, not 9000.
  await uploadRecords(
    86,
    createTotals('10 09:00', 1000),
    createTotals('10 20:00', 8000),
    createTotals('12 08:00', 500),
  );

  const day = await loadDailyStatistics('activity', '10 00:00', '10 23:59', 1);
  expect(day.count_step).toMatchObject([
    { logTime: '2026-03-10 20:00:00', calories: 800 },
    { logTime: '2026-03-10 09:00:00', calories: 100 },
  ]);
  expect(day.total).toMatchObject({ totalSteps: 8000, totalStandCount: 2 });

  // Days without records still get an entry with zeros, which keeps the position in the list equal
  // to the weekday.
  const week = await loadDailyStatistics('activity', '09 00:00', '15 23:59');
  expect((week.count_step as { calories: number }[]).map(({ calories }) => calories)).toEqual([
    0, 800, 0, 50, 0, 0, 0,
  ]);
  expect(await loadDailyStatistics('activity', '20 00:00', '20 23:59', 1)).toEqual({});
});

test('returns one vitality score per day, even when summer time starts', async () => {
  const intensity = { score: 1000, minutes: 10 };
  // 29 March has only 23 hours in Berlin and ends at 22:00 UTC. The record is from 21:55 UTC, five
  // minutes before that, so it must still count for the 29th. Its score is the sum of the three
  // intensities, 3 × 1000.
  await uploadRecords(
    341,
    encodeVitalityScore(toUnixSeconds('29 23:55'), { low: intensity, medium: intensity, high: intensity }),
  );
  const { pai, total } = await loadDailyStatistics('pai', '27 00:00', '31 23:59');
  expect(total).toEqual({ totalPai: 3000 });
  expect((pai as { logTime: string; val: number }[]).map(({ logTime, val }) => [logTime, val])).toEqual([
    ['2026-03-27', 0],
    ['2026-03-28', 0],
    ['2026-03-29', 3000],
    ['2026-03-30', 0],
    ['2026-03-31', 0],
  ]);
});

/**
 * The run covers 5000 metres in 1800 seconds, which gives the 10 km/h and the pace of 6'00 per
 * kilometre expected below.
 */
const RUN = encodeWorkout({
  start: toUnixSeconds('10 18:00'),
  end: toUnixSeconds('10 18:30'),
  duration: 1800,
  sportCode: 2,
  heartRate: 150,
  kilocalories: 330,
  sportSpecificValues: [4800, 5000, 360],
  trainingLoad: 35,
});
const YOGA = encodeWorkout({
  start: toUnixSeconds('12 07:00'),
  end: toUnixSeconds('12 07:40'),
  duration: 2400,
  sportCode: 15,
  heartRate: 90,
  kilocalories: 120,
  sportSpecificValues: [0, 0, 0],
  trainingLoad: 5,
});

/**
 * Sends `RUN` as a form together with its track file. The record is the same for any `sport`,
 * since that only changes the URL.
 */
function addWorkout(sport: string, track: string, deviceId = MAC) {
  const form = new FormData();
  form.append('movementTrack', new Blob([track], { type: 'multipart/form-data' }), 'track.txt');
  form.append('functionData', RUN);
  form.append('deviceId', deviceId);
  return phone.sendRequest('POST', `/vm/v4/watch/user/sport/${sport}/log/add/auth`, form, {
    'x-vm-jwttoken': '',
  });
}

test('stores a workout and its track once, however often they are sent', async () => {
  // The track has to be hexadecimal, so "zz" is rejected and must not leave a workout behind.
  expect(await addWorkout('outdoor_running', 'zz')).toMatchObject({ code: 2002 });
  for (let time = 0; time < 2; time++) {
    expect(await addWorkout('outdoor_running', '00ff')).toMatchObject({ code: 2000 });
  }
  // `RUN` arrives a third time here, now as a watch record instead of a form. The month below
  // still counts two workouts, with 330 + 120 = 450 kilocalories.
  await uploadRecords(87, YOGA, RUN);
  await uploadRecords(
    83,
    encodeSample(toUnixSeconds('10 18:10'), 140),
    encodeSample(toUnixSeconds('10 18:20'), 160),
  );

  type Month = { total: object; data: { id: number; movementTrack: string }[] };
  const history = await phone.sendRequest<{ list: Month[]; pages: number }>(
    'GET',
    `/vm/v4/watch/user/sport/all/log/auth?pageSize=100&pageNum=1&deviceId=${MAC}`,
  );
  // Workouts are listed from newest to oldest, so the yoga of the 12th comes before the run of the
  // 10th.
  const [march] = history.data.list;
  expect(march).toMatchObject({
    date: '2026-03',
    total: { totalCount: 2, totalDistance: 5, totalCalories: 450 },
    data: [
      { type: 'yoga' },
      { type: 'outdoor_running', startTime: '2026-03-10 18:00:00', duration: '00:30:00' },
    ],
  });
  const run = march?.data[1];
  // The history contains a complete URL for the track. Only its path is needed, because the
  // request is injected into the server without using the network.
  const track = await server.app.inject(new URL(run?.movementTrack ?? '').pathname);
  expect(track.body).toBe('00ff');

  const detail = await phone.sendRequest<{ heartRate: { data: { logTime: string; value: number }[] } }>(
    'GET',
    `/vm/v4/watch/user/sport/log/detail/${run?.id}`,
  );
  expect(detail.data).toMatchObject({
    avgSpeed: 10,
    avgPace: "6'00",
    heartRate: { max: 160, min: 140 },
    aerobicEndurance: 25,
    anaerobicEndurance: 5,
  });
  // One heart rate for every five seconds, newest first.
  const heartRates = detail.data.heartRate.data;
  // The run lasts from 18:00 to 18:30, but values exist only between the two measurements, at
  // 18:10 and 18:20. These 600 seconds give 120 steps of five seconds plus the starting point.
  // Entry 60 is 300 seconds before the newest, halfway between 140 and 160.
  expect(heartRates).toHaveLength(121);
  expect([heartRates[0], heartRates[60]]).toEqual([
    { logTime: '2026-03-10 18:20:00', value: 160 },
    { logTime: '2026-03-10 18:15:00', value: 150 },
  ]);
  // A workout ID isn't enough to read the workout: another account gets an error for it.
  const otherPhone = await server.createLoggedInPhone('eve@example.org');
  expect(await otherPhone.sendRequest('GET', `/vm/v4/watch/user/sport/log/detail/${run?.id}`)).toMatchObject({
    code: 2002,
  });
});

test('shows the heart rates of the watch that was worn during a phone workout', async () => {
  const wornMac = 'a1b2c3d4e5f7';
  await phone.addWatch(wornMac);
  // The first watch measured 60 five minutes before the run and found no pulse when it began.
  // Neither value may show up in the result, so the minimum has to be the 140 of the other watch.
  await uploadRecords(
    83,
    encodeSample(toUnixSeconds('10 17:55'), 60),
    encodeSample(toUnixSeconds('10 18:00'), 0),
  );
  await uploadWatchRecords(wornMac, 83, [
    encodeSample(toUnixSeconds('10 18:00'), 140),
    encodeSample(toUnixSeconds('10 18:30'), 160),
  ]);
  await addWorkout('outdoor_running', '00ff', '');
  const historyUrl = '/vm/v4/watch/user/sport/all/log/auth?pageSize=1&pageNum=1';
  const history = await phone.sendRequest<{ list: { data: { id: number }[] }[] }>('GET', historyUrl);
  const detailUrl = `/vm/v4/watch/user/sport/log/detail/${history.data.list[0]?.data[0]?.id}`;
  expect(await phone.sendRequest('GET', detailUrl)).toMatchObject({
    data: { dataFrom: 1, heartRate: { min: 140, max: 160 } },
  });
});

test('adds up workouts by sport and period, without a distance for sports that have none', async () => {
  await uploadRecords(87, RUN, YOGA);
  const loadTotals = async (sport: string, condition: string) => {
    const url = `/vm/v4/watch/user/sport/${sport}/log/${condition}?date=2026-03-10&deviceId=${MAC}`;
    return (await phone.sendRequest<{ sport: object[]; total?: object }>('GET', url)).data;
  };
  const week = await loadTotals('all', 'weeks');
  // Both durations add up to 70 minutes, but the speed only uses the run: 5 km in half an hour are
  // 10 km/h, while 70 minutes would give about 4.3.
  expect(week.total).toMatchObject({
    totalDistance: 5,
    totalCount: 2,
    totalDuration: '01:10:00',
    totalAvgSpeed: 10,
  });
  // The entries of the days give the distance in metres, while the total above is in kilometres.
  expect(week.sport).toMatchObject({ 1: { index: 2, distance: 5000 }, 3: { index: 4, calories: 120 } });
  expect((await loadTotals('yoga', 'weeks')).total).not.toHaveProperty('totalDistance');
  expect((await loadTotals('all', 'all')).sport).toMatchObject([{ startTime: '2026', distance: 5000 }]);
  expect(await loadTotals('boxing', 'years')).toEqual({ sport: [] });

  // The range starts on a Sunday, so the seven entries follow the requested dates and not the
  // calendar week. The loads are 35 and 5.
  const load = await loadDailyStatistics('trainingload', '08 00:00', '14 23:59');
  expect(load.total).toEqual({ totalTrainingLoad: 40 });
  expect(load.motion_mode).toHaveLength(7);
});
