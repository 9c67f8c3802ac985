/*
 * Checks the demo account through the same endpoints that a phone uses: its workouts and its sleep
 * records. One server and one login serve the whole file, and the time zone that the phone last
 * sent carries over from test to test. The sleep test therefore relies on the Tokyo zone set at
 * the start, and changes it only at its end.
 */
import { runInThisContext } from 'node:vm';
import { defaultTimeZone, setTimeZone } from '../../src/platform/testing';
import { DEMO_WATCHES } from '../watch/demoWatches';
import { DEMO_EMAIL, DEMO_PASSWORD } from './demo';
import { TestCloud, TestPhone } from './testing/TestCloud';

interface Detail {
  dataFrom: number;
  heartRate?: { data: object[] };
}

let server: TestCloud;
let phone: TestPhone;

const sendTimeZone = (timeZone: string) =>
  phone.sendRequest('POST', `/vm/v4/watch/user/timezone?timezone=${timeZone}`);

beforeAll(async () => {
  // The server changes the time zone of `Date`. This needs the real `process.env`, because Jest gives tests only a copy.
  process.env = runInThisContext('process.env');
  server = await TestCloud.start({ withDemoAccount: true });
  phone = new TestPhone(server, 'phone');
  await phone.logIn(DEMO_EMAIL, DEMO_PASSWORD);
  await sendTimeZone('Asia/Tokyo');
});
afterAll(async () => {
  // The real environment outlives this file, so the time zone has to be put back.
  setTimeZone(defaultTimeZone);
  await server.stop();
});

test.each(DEMO_WATCHES)('$name has workouts from several months, on two pages', async ({ mac }) => {
  const workouts: number[] = [];
  const months = new Set<string>();
  // One page is assumed until the first response tells the real number, which then extends the
  // loop.
  let pages = 1;
  for (let page = 1; page <= pages; page++) {
    const url = `/vm/v4/watch/user/sport/all/log/auth?pageSize=100&pageNum=${page}&deviceId=${mac}`;
    const { data } = await phone.sendRequest<{
      pages: number;
      list: { date: string; data: { id: number }[] }[];
    }>('GET', url);
    pages = data.pages;
    for (const month of data.list) months.add(month.date);
    workouts.push(...data.list.flatMap((month) => month.data.map(({ id }) => id)));
  }
  // With 100 workouts per page, two pages mean 101 to 200 workouts.
  expect(pages).toBe(2);
  expect(months.size).toBeGreaterThan(3);

  const details = await Promise.all(
    workouts
      .slice(0, 20)
      .map(
        async (id) =>
          (await phone.sendRequest<Detail>('GET', `/vm/v4/watch/user/sport/log/detail/${id}`)).data,
      ),
  );
  const workoutTypes = details.map(({ dataFrom, heartRate }) => `${dataFrom} ${heartRate !== undefined}`);
  // Workouts with `dataFrom` 0 must all have a heart rate, while those with 1 occur with and
  // without it.
  expect([...new Set(workoutTypes)].sort()).toEqual(['0 true', '1 false', '1 true']);
});

it('sleeps at night in the time zone of the phone, and keeps these records after a flight', async () => {
  const loadSleepTimes = async () => {
    const url = '/vm/v4/watch/user/function/88/log/days?date=2026-03-09';
    const { data } = await phone.sendRequest<{ sleep_data: { startTime: string }[] }>('GET', url);
    return data.sleep_data.map(({ startTime }) => startTime.slice(11));
  };
  const sleepTimesInTokyo = DEMO_WATCHES.map(() => expect.stringMatching(/^2[23]:/));
  expect(await loadSleepTimes()).toEqual(sleepTimesInTokyo);
  await sendTimeZone('America/Los_Angeles');
  // Los Angeles is 16 hours behind Tokyo on this date, so the same moments move from 22:00 or
  // 23:00 to 06:00 or 07:00.
  const sleepTimesInLosAngeles = DEMO_WATCHES.map(() => expect.stringMatching(/^0[67]:/));
  expect(await loadSleepTimes()).toEqual(sleepTimesInLosAngeles);
});
