/*
 * Starts the whole app against an HTTP adapter that serves canned answers, and checks what the
 * home screen still says when something in those answers is null, missing or of another type.
 * `oddAnswers` derives the variants of one answer, and `start` puts the chosen ones into `served`,
 * from which the adapter replies, and returns the text of the page. The first test compares that
 * text with a usual start, card by card; the others deal with the login answer and a damaged login
 * record. Starts must run one after another, because they share `served`, the storage and the fake
 * clock.
 */
import 'fake-indexeddb/auto';
import { act, cleanup, render, screen } from '@testing-library/react';
import { createRecordsBetween } from '../../sim/watch/life/records';
import { preparePhone } from '../account/testing';
import { client } from '../cloud/http/client';
import { omitNulls } from '../cloud/omitNulls';
import { OTHER_WATCH } from '../device/testing';
import { testLogin } from '../home/testing';
import { DataCache } from '../platform/DataCache';
import { addDays } from '../platform/dates/calendar';
import { recordStore } from '../platform/storage/RecordStore';
import App from './App';

jest.mock('../app/theme/useFonts', () => ({ useFonts: () => true }));

// The app starts some hundred times here.
jest.setTimeout(120_000);

/**
 * `Date` counts months from zero, so this is 13 May 2026, 16:03 local time, the day on which both
 * sleeps below end.
 */
const NOW = new Date(2026, 4, 13, 16, 3).getTime();
const { mac, pid } = OTHER_WATCH;

/** What a watch has recorded until now. */
const records = createRecordsBetween(
  { seed: 'cc', heartRate: true, bloodOxygen: true, stress: true, workouts: [] },
  addDays(NOW, -5).getTime(),
  NOW,
);

/** The newest record of a function, as the cloud lists it. */
function newest(id: number) {
  // This relies on the records being in ascending order of time. The identifier is the id in
  // hexadecimal: 83 becomes "53".
  const functionData = records.findLast(({ functionId }) => functionId === id)?.data;
  return { list: [{ deviceId: mac, functionId: String(id), identifier: id.toString(16), functionData }] };
}

/**
 * `each(0, 'a', 'b')` gives `{ a: 0, b: 0 }`.
 */
const each = (value: unknown, ...names: string[]) => Object.fromEntries(names.map((name) => [name, value]));

/**
 * The total is in seconds but the stage in minutes: 450 minutes give a `lightSleepTime` of 27000
 * and a `stageDuration` of 450.
 */
const sleep = (startTime: string, endTime: string, minutes: number) => ({
  startTime,
  endTime,
  lightSleepTime: minutes * 60,
  ...each(0, 'deepSleepTime', 'rapidEyeMovementTime', 'wideAwakeTime'),
  sleepStages: [{ stageStartTime: startTime, stageDuration: minutes, stageSleepType: 2 }],
});

const LOGIN = '/regular/login';

/** By the ends of their addresses. */
const answers: Readonly<Record<string, unknown>> = {
  [LOGIN]: testLogin,
  '/function/83/log': newest(83),
  '/function/85/log': newest(85),
  '/function/86/log': newest(86),
  '/function/87/log': newest(87),
  '/function/88/log': newest(88),
  '/function/157/log': newest(157),
  '/function/341/log': newest(341),
  '/function/88/log/days': {
    total: { totalSleepTime: '08时10分', totalSleepAvg: 490 },
    sleep_data: [
      sleep('2026-05-12 23:00:00', '2026-05-13 06:30:00', 450),
      sleep('2026-05-13 13:00:00', '2026-05-13 13:40:00', 40),
    ],
  },
  '/trainingload/statistics/day': {
    motion_mode: [{ logTime: NOW, trainingLoad: 90 }],
    total: { totalTrainingLoad: 90 },
  },
  '/user/config': each('<1>', 'femaleRecentTime', 'femaleEndTime', 'femalePeriod', 'femaleCycle'),
  '/personal/config': {
    ...each(0, 'unitLength', 'unitWeight', 'unitTemp', 'unitTime'),
    ...each('<1>', 'gender', 'height', 'weight', 'weightLb', 'birthday', 'nickName'),
    exercisePlan: each('<1>', 'step', 'heat', 'distance', 'trainingTime', 'standCount', 'sportTime'),
  },
  '/user/devices': [{ mac, pid: Number(pid), type: 'WATCH_BAND', color: '02', nickName: 'Kesto' }],
  '/device-user/check': 1,
  '/client/check': true,
  '/watch/product': {
    categories: [{ id: 1101, name: 'WATCH_BAND' }],
    productions: [{ pid: Number(pid), type: 'WATCH_BAND', name: 'Kesto', icon: 'kesto.png' }],
    scenes: [],
    updateTime: '2026-01-01 00:00:00',
  },
  '/product/image': [{ tag: '01', img: 'kesto-01.png' }],
  '/weather/watch': {
    city: { pname: 'United Kingdom', secondaryname: 'London', name: 'London' },
    weather: { hour: 12, temperature: 14 },
    forecast24hours: [{ hour: 0, temperature: 9, condition: 'rain' }],
  },
  '/device/ota': [{ newVersion: '1.0.13.0', description: 'Faster', url: 'firmware.bin', fileSize: 1536 }],
};

/** What each card says, and which answers it says that of. */
const cards: readonly [text: RegExp, ...from: string[]][] = [
  // The watch stays linked, whatever the cloud says of it, but for a clear no.
  [/^CONNECTED/],
  [/Steps [\d,]+/, '/function/86/log'],
  [/EXERCISE.*?Kcal/, '/function/87/log'],
  [/\d+STRESS\/\w+/, '/function/157/log'],
  [/\d+%BLOOD OXYGEN\/\w+/, '/function/85/log'],
  [/HEART RATE.*?BPM/, '/function/83/log'],
  [/SLEEP[\w:]+/, '/function/88/log', '/function/88/log/days'],
  [/Cycles.*?\d/, '/user/config'],
  [/Ridizo Rurad[A-Z]\w+/, '/function/341/log'],
  [/TRAINING LOAD\w+/, '/function/87/log', '/trainingload/statistics/day'],
];

/**
 * Text becomes a number other than zero: "02" gives 2, while "Kesto" is not a number and gives 5.
 * Null counts as an object here and becomes text, like an object; numbers and booleans become
 * their own spelling.
 */
function ofAnotherType(value: unknown): unknown {
  if (typeof value === 'string') return Number(value) || 5;
  if (Array.isArray(value)) return {};
  return typeof value === 'object' ? 'text' : String(value);
}

interface Odd {
  what: string;
  data: unknown;
}

/** The data with one thing odd in each. What is undefined is left out of an answer, or null in a list. */
function oddVersions(data: unknown, path = ''): Odd[] {
  const own = [
    { what: `${path} null`, data: null },
    { what: `${path} missing`, data: undefined },
    { what: `${path} of another type`, data: ofAnotherType(data) },
  ];
  // Simple values end the recursion with three versions. `{ a: 1 }` has six: three of the object
  // itself, and three with an odd `a`.
  if (typeof data !== 'object' || data === null) return own;
  // The inner call has already built the whole odd child, so only one property is replaced. Each
  // version gets its own clone, because otherwise the oddities would pile up in the shared
  // `answers`.
  const inside = Object.entries(data).flatMap(([name, value]) =>
    oddVersions(value, `${path}/${name}`).map((odd) => ({
      what: odd.what,
      data: Object.assign(structuredClone(data), { [name]: odd.data }),
    })),
  );
  return [...own, ...inside];
}

/** What is asked for without `ask`, which makes the same of what is null and what is missing. */
const unasked = [LOGIN, '/client/check', '/watch/product'];

/** The answer with one thing odd in each. What the app hears in the same way is tried once. */
function oddAnswers(name: string): Odd[] {
  // The key is the text that remains after the app's own removal of nulls. Among versions with the
  // same key, the map keeps the last, so a failure names that one.
  const heard = ({ data }: Odd) => JSON.stringify(unasked.includes(name) ? data : omitNulls(data));
  return [...new Map(oddVersions(answers[name]).map((odd) => [heard(odd), odd])).values()];
}

/**
 * The adapter reads this at each request, so it has to be set before the app starts.
 */
let served = answers;

beforeAll(() => {
  for (const method of ['error', 'warn', 'info'] as const) jest.spyOn(console, method).mockImplementation();
  client.defaults.adapter = async (config) => {
    // The end must match exactly, so "/function/88/log" does not also catch
    // "/function/88/log/days". A request that matches nothing gets the success code without data.
    const name = Object.keys(answers).find((end) => config.url?.endsWith(end));
    // Going through JSON drops undefined properties, as a real answer would, and gives the app a
    // fresh copy that it can change without touching `answers`.
    const body = JSON.stringify({ code: 2000, message: '', data: name && served[name] });
    return { data: JSON.parse(body), status: 200, statusText: '', headers: {}, config };
  };
});
afterAll(() => jest.useRealTimers());

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

/** Starts the app, a month after its user has last opened it or just now, and gives what there is to read. */
async function start(changed: typeof answers = {}, loginRecord?: object): Promise<string> {
  // Building on `answers` each time undoes the changes of the previous start.
  served = { ...answers, ...changed };
  await preparePhone();
  await recordStore.save('LOGINTYPE', 'google');
  if (loginRecord) await recordStore.save('USERINFO', loginRecord);
  const timeStamp = loginRecord ? NOW : 0;
  Object.assign(DataCache.getInstance().autoLoginCache, { third_token: 'google', timeStamp });
  // This also sets the clock back to `NOW` after an earlier start has moved it on.
  jest.useFakeTimers({ now: NOW });
  render(<App />);
  // Effects run at the end of each `act`, so the timers they set can only fire in a later step. A
  // single long step would miss those.
  for (const ms of [1500, 500, 500, 1000]) await pass(ms);
  // The first start asks what the app may do.
  screen.queryByText('CONFIRM')?.click();
  for (const ms of [500, 1000]) await pass(ms);
  // The text must be read before `cleanup` empties the page.
  const text = document.body.textContent;
  cleanup();
  await pass(500);
  return text;
}

const others = Object.keys(answers).filter((name) => name !== LOGIN);

it.each([
  ['one half of the answers', 0],
  ['the other half', 1],
])('shows every card that %s has nothing to do with, whatever is odd in them', async (_, half) => {
  // The text of this start is dropped, because only a first start asks for permissions. The next
  // one is comparable to those in the loop.
  await start();
  const usual = await start();
  // A pattern without a match stands for itself. The page does not contain it, so the card is
  // reported as lost instead of being skipped.
  const texts = cards.map(([text, ...from]) => ({ text: text.exec(usual)?.[0] ?? `${text}`, from }));
  const odd = others
    .filter((_name, index) => index % 2 === half)
    .map((name) => oddAnswers(name).map((version) => ({ ...version, name })));
  // Each round takes one version of every answer that has any left, so lists of 3 and 5 versions
  // need 5 starts instead of 8.
  for (let round = 0; odd.some((versions) => versions.length > round); round++) {
    const changes = odd.flatMap((versions) => versions[round] ?? []);
    const home = await start(Object.fromEntries(changes.map(({ name, data }) => [name, data])));
    const isOdd = (from: string) => changes.some(({ name }) => name === from);
    // A card may change only if one of its own answers is odd. The first card names none, so it is
    // checked in every round.
    const lost = texts.filter(({ text, from }) => !from.some(isOdd) && !home.includes(text));
    const culprits = lost.length > 0 ? changes.map(({ name, what }) => name + what) : [];
    expect({ lost, culprits }).toEqual({ lost: [], culprits: [] });
  }
});

it('leads home or to the login, whatever is odd in the answer to that', async () => {
  for (const { what, data } of oddAnswers(LOGIN)) {
    // The description is compared along with the text, so that a failure tells which version
    // caused it.
    expect([what, await start({ [LOGIN]: data })]).toEqual([what, expect.stringMatching(/TODAY|SIGN IN/)]);
  }
});

it('brings a new login record where the stored one is damaged', async () => {
  expect(await start({}, { jwtToken: 'j' })).toMatch(/^CONNECTED.*Steps [1-9]/);
});
