/*
 * Starts the whole app again and again against an HTTP adapter that answers from a table, and
 * checks the text on the screen when answers are malformed. `createMalformedResponses` derives the
 * broken answers from the valid ones; `startApp` puts them into `currentResponses`, which the
 * adapter reads at each request, then renders the app under fake timers and returns its text. The
 * cards are compared with those of a normal start, while the login tests only check which screen
 * appears. The IndexedDB replacement is imported first so that it is in place before any module
 * that stores data loads.
 */
import 'fake-indexeddb/auto';
import { act, cleanup, render, screen } from '@testing-library/react';
import { createRecordsBetween } from '../../sim/watch/wearer/createRecords';
import { resetMockPhone } from '../account/testing';
import { httpClient } from '../cloud/http/client';
import { omitNulls } from '../cloud/omitNulls';
import { OTHER_WATCH } from '../device/testing';
import { testLoginInfo } from '../home/testing';
import { DataCache } from '../platform/DataCache';
import { addDays } from '../platform/dates/calendar';
import { recordStore } from '../platform/storage/RecordStore';
import App from './App';

// Reports the fonts as loaded, so that rendering doesn't wait for them.
jest.mock('../app/theme/useFonts', () => ({ useFonts: () => true }));

// These tests start the app very often, and the machine may be busy.
jest.setTimeout(600_000);

/**
 * Months count from 0, so this is 13 May 2026, 16:03 local time. The sleep in the responses below
 * ends on that day; if this date changes, those dates have to move with it.
 */
const NOW = new Date(2026, 4, 13, 16, 3).getTime();
/**
 * The records, the device list and the product list all use this one watch, so that the app can
 * match them with each other.
 */
const { mac, pid } = OTHER_WATCH;

/** Records that a watch has created up to now. */
const records = createRecordsBetween(
  { seed: 'cc', measuresHeartRate: true, measuresBloodOxygen: true, measuresStress: true, workouts: [] },
  addDays(NOW, -5).getTime(),
  NOW,
);

/** Returns the cloud's response with the latest record of one type. */
function createRecordResponse(id: number) {
  // Takes the last match, which is the latest one as long as the records are in order of time.
  // Without a match the value is undefined and the field is missing from the JSON.
  const functionData = records.findLast(({ functionId }) => functionId === id)?.data;
  // The same id in two notations: 157 becomes `functionId` '157' and `identifier` '9d'.
  return { list: [{ deviceId: mac, functionId: String(id), identifier: id.toString(16), functionData }] };
}

/**
 * Gives several keys the same value: `fillObject(0, 'a', 'b')` returns `{ a: 0, b: 0 }`.
 */
const fillObject = (value: unknown, ...keys: string[]) =>
  Object.fromEntries(keys.map((name) => [name, value]));

/**
 * `minutes` must match the time between start and end, since nothing computes it. The total is in
 * seconds but the stage is in minutes: 450 gives a `lightSleepTime` of 27000 and a `stageDuration`
 * of 450.
 */
const createSleep = (startTime: string, endTime: string, minutes: number) => ({
  startTime,
  endTime,
  lightSleepTime: minutes * 60,
  ...fillObject(0, 'deepSleepTime', 'rapidEyeMovementTime', 'wideAwakeTime'),
  sleepStages: [{ stageStartTime: startTime, stageDuration: minutes, stageSleepType: 2 }],
});

const LOGIN_PATH = '/regular/login';

/** Valid responses, by the end of their URL. */
const responses: Readonly<Record<string, unknown>> = {
  [LOGIN_PATH]: testLoginInfo,
  '/function/83/log': createRecordResponse(83),
  '/function/85/log': createRecordResponse(85),
  '/function/86/log': createRecordResponse(86),
  '/function/87/log': createRecordResponse(87),
  '/function/88/log': createRecordResponse(88),
  '/function/157/log': createRecordResponse(157),
  '/function/341/log': createRecordResponse(341),
  '/function/88/log/days': {
    total: { totalSleepTime: '08时10分', totalSleepAvg: 490 },
    sleep_data: [
      createSleep('2026-05-12 23:00:00', '2026-05-13 06:30:00', 450),
      createSleep('2026-05-13 13:00:00', '2026-05-13 13:40:00', 40),
    ],
  },
  '/trainingload/statistics/day': {
    motion_mode: [{ logTime: NOW, trainingLoad: 90 }],
    total: { totalTrainingLoad: 90 },
  },
  '/user/config': fillObject('<1>', 'femaleRecentTime', 'femaleEndTime', 'femalePeriod', 'femaleCycle'),
  '/personal/config': {
    ...fillObject(0, 'unitLength', 'unitWeight', 'unitTemp', 'unitTime'),
    ...fillObject('<1>', 'gender', 'height', 'weight', 'weightLb', 'birthday', 'nickName'),
    exercisePlan: fillObject('<1>', 'step', 'heat', 'distance', 'trainingTime', 'standCount', 'sportTime'),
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

/** Text of each card on the home screen, with the responses that it depends on. */
const cardTexts: readonly [text: RegExp, ...from: string[]][] = [
  // The watch stays connected, unless the cloud clearly says that it isn't in the account.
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
 * Returns a value of another type that still resembles the original where possible, such as 490 as
 * '490' or '02' as 2.
 */
function changeType(value: unknown): unknown {
  // Text that isn't a number, and text that gives 0, becomes 5: 'rain' and '0' both do.
  if (typeof value === 'string') return Number(value) || 5;
  // Must come before the check for objects, because `typeof` also calls an array an object.
  if (Array.isArray(value)) return {};
  return typeof value === 'object' ? 'text' : String(value);
}

interface MalformedData {
  /**
   * Where the error is and what kind it is, such as '/sleep_data/0/startTime missing'.
   */
  description: string;
  /**
   * The complete response with the error inside it, not just the broken value.
   */
  data: unknown;
}

/**
 * Returns copies of the data with one error in each. An undefined value is missing from its object, or null in a list.
 */
function createMalformedVersions(data: unknown, path = ''): MalformedData[] {
  // The three errors for the value at this level. The recursion repeats them for each nested
  // value, so a list with one object of two fields yields 12 versions: 3 each for the list, the
  // object and both fields.
  const topLevelVersions = [
    { description: `${path} null`, data: null },
    { description: `${path} missing`, data: undefined },
    { description: `${path} of another type`, data: changeType(data) },
  ];
  // Simple values and null have nothing inside, which ends the recursion.
  if (typeof data !== 'object' || data === null) return topLevelVersions;
  // `Object.entries` also walks lists, with the index as name. Each version gets its own clone,
  // because assigning into the original would carry one error over into the next version and
  // damage the valid responses.
  const nestedVersions = Object.entries(data).flatMap(([name, value]) =>
    createMalformedVersions(value, `${path}/${name}`).map((version) => ({
      description: version.description,
      data: Object.assign(structuredClone(data), { [name]: version.data }),
    })),
  );
  return [...topLevelVersions, ...nestedVersions];
}

/** Requests that don't use `callCloud`, which treats null and missing values alike. */
const pathsWithRawResponse = [LOGIN_PATH, '/watch/product'];

/** Returns malformed versions of a response. Leaves out those that are the same for the app. */
function createMalformedResponses(path: string): MalformedData[] {
  // The key by which versions count as equal. For most paths null and missing values are removed
  // first; for the raw paths they stay different, so both are tested.
  const getParsedData = ({ data }: MalformedData) =>
    JSON.stringify(pathsWithRawResponse.includes(path) ? data : omitNulls(data));
  // For equal keys a Map keeps the last value, so where null and missing are the same, the
  // description that remains says "missing".
  return [
    ...new Map(
      createMalformedVersions(responses[path]).map((version) => [getParsedData(version), version]),
    ).values(),
  ];
}

/**
 * Shared by `startApp`, which replaces it, and the adapter. It must be set before the app renders,
 * since requests may start right away.
 */
let currentResponses = responses;

beforeEach(() => {
  for (const method of ['error', 'warn', 'info'] as const) jest.spyOn(console, method).mockImplementation();
  // Replaces the network for all requests of the client. The trip through JSON drops undefined
  // values as a real response would, and gives each request its own copy, so that changes by the
  // app don't reach the table.
  httpClient.defaults.adapter = async (config) => {
    // Compares the end of the URL, so '/function/88/log' doesn't also catch
    // '/function/88/log/days'.
    const path = Object.keys(responses).find((pathEnd) => config.url?.endsWith(pathEnd));
    // A request that isn't in the table succeeds with code 2000 and no data.
    const body = JSON.stringify({ code: 2000, message: '', data: path && currentResponses[path] });
    return { data: JSON.parse(body), status: 200, statusText: '', headers: {}, config };
  };
});

/**
 * The async variant lets promises settle between timers, and `act` makes React apply the resulting
 * updates before the test goes on.
 */
const advanceTime = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

/** Starts the app and returns its complete text. Without `storedLogin`, the app logs the user in again. */
async function startApp(changedResponses: typeof responses = {}, storedLogin?: object): Promise<string> {
  // A path given with the value undefined still replaces the valid response, which is how a
  // response without data gets tested.
  currentResponses = { ...responses, ...changedResponses };
  await resetMockPhone();
  await recordStore.save('LOGINTYPE', 'google');
  if (storedLogin) await recordStore.save('USERINFO', storedLogin);
  // With a stored login, the last automatic login counts as just done. 0 makes it look long past,
  // so that the app logs in again.
  const timeStamp = storedLogin ? NOW : 0;
  Object.assign(DataCache.getInstance().autoLoginCache, { third_token: 'google', timeStamp });
  // Sets the clock back to `NOW` for each start; otherwise the time advanced by earlier starts
  // would add up and change the texts.
  jest.useFakeTimers({ now: NOW });
  render(<App />);
  // Several steps instead of one, because React renders at the end of each `act`. Requests and
  // timers that a render starts then get time in the next step.
  for (const ms of [1500, 500, 500, 1000]) await advanceTime(ms);
  // At its first start, the app shows a dialog about permissions. Close it.
  screen.queryByText('CONFIRM')?.click();
  // Gives the app 1.5 seconds more to react to the closed dialog.
  for (const ms of [500, 1000]) await advanceTime(ms);
  // Must be read before `cleanup`, which unmounts the app and empties the page. Texts of
  // neighbouring elements follow each other without a space, as the patterns in `cardTexts`
  // expect.
  const text = document.body.textContent;
  cleanup();
  // Runs what is still due shortly after unmounting, so that it doesn't fall into the next start.
  await advanceTime(500);
  return text;
}

/** Responses that must be valid, because the session ends without them. */
const sessionPaths = [LOGIN_PATH, '/client/check'];
const otherPaths = Object.keys(responses).filter((path) => !sessionPaths.includes(path));

it.each([
  ['first half of the responses', 0],
  ['second half of the responses', 1],
])('shows all cards that do not depend on a malformed response: %s', async (_, half) => {
  // The text of this start is thrown away. All starts compared below come after an earlier one, so
  // the normal text is taken from a second start too.
  await startApp();
  const normalText = await startApp();
  // Keeps the text that the pattern matched, so later starts must show the same values and not
  // just a similar card. If a pattern finds nothing, its source becomes the expected text; no
  // screen contains that, so the card is reported as missing instead of being skipped.
  const expectedCards = cardTexts.map(([text, ...from]) => ({
    text: text.exec(normalText)?.[0] ?? `${text}`,
    from,
  }));
  // The halves alternate: of the 17 paths, the 9 with an even index go to the first test and the 8
  // others to the second. A card whose sources all belong to one half is thus checked in every
  // round of the other.
  const malformedByPath = otherPaths
    .filter((_name, index) => index % 2 === half)
    .map((name) => createMalformedResponses(name).map((version) => ({ ...version, name })));
  // Each round breaks all paths of this half at once, each with its next version. Lists of 3 and 5
  // versions therefore take 5 starts instead of 8.
  for (let round = 0; malformedByPath.some((versions) => versions.length > round); round++) {
    // A path whose versions are used up adds nothing here and answers normally again.
    const changes = malformedByPath.flatMap((versions) => versions[round] ?? []);
    const homeText = await startApp(Object.fromEntries(changes.map(({ name, data }) => [name, data])));
    const isChanged = (source: string) => changes.some(({ name }) => name === source);
    // A card may be missing only if at least one of its own sources is malformed in this round.
    // The connection card has no sources and is expected in all rounds.
    const missingCards = expectedCards.filter(
      ({ text, from }) => !from.some(isChanged) && !homeText.includes(text),
    );
    // Lists the changes of the round only on failure. They would otherwise make the comparison
    // below fail even when all cards are there.
    const causes = missingCards.length > 0 ? changes.map(({ name, description }) => name + description) : [];
    expect({ missingCards, causes }).toEqual({ missingCards: [], causes: [] });
  }
});

it('opens the home screen or the login screen if the login response is malformed', async () => {
  // One start per version: a broken login could hide the effect of other errors, so it isn't
  // combined with them.
  for (const { description, data } of createMalformedResponses(LOGIN_PATH)) {
    // The description stands on both sides, so it never causes a mismatch itself but shows in the
    // message which version failed.
    expect([description, await startApp({ [LOGIN_PATH]: data })]).toEqual([
      description,
      expect.stringMatching(/TODAY|SIGN IN/),
    ]);
  }
});

it('opens the login screen if the stored login is damaged', async () => {
  // The stored login has a token but no user data. All responses are valid, so the result depends
  // on the stored login alone.
  expect(await startApp({}, { jwtToken: 'j' })).toMatch(/SIGN IN/);
});
