/*
 * Tests the vitality score screen through its visible text, with a simulated clock, cloud and
 * watch. Each test first sets what the watch and the cloud answer, then opens the screen, advances
 * the time so that the answers arrive, and compares the text, whose parts are joined by " | ".
 * Events and taps then drive the screen further. The mocks set up before each test describe a
 * connected watch with continuous monitoring turned off, so tests that need today's score must
 * override that first.
 */
import { act } from '@testing-library/react';
import {
  advanceTime,
  findElement,
  getScreenText,
  openNextScreen,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
import { mockRequest } from '../../cloud/testing';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { OTHER_WATCH } from '../../device/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { defaultTimeZone, setTimeZone } from '../../platform/testing';
import type { DateSelectParams } from '../calendar/DateSelectScreen';
import { DateSelectScreenView } from '../calendar/DateSelectScreenView';
import { getChartValues, tapChart } from '../chart/testing';
import { mockNetwork } from '../testing';
import { VitalityScoreAbountScreen } from './VitalityScoreAbountScreen';
import type { VitalityScoreParams } from './VitalityScoreScreen';
import { VitalityScoreScreenView } from './VitalityScoreScreenView';

// Jest hoists this call above the imports, so the instance that the screen's module creates while
// loading already comes from the mock.
jest.mock('../../cloud/VmWatchFetchAccess');
/**
 * By default the request stays pending, so a test without a response of its own sees the screen
 * before the cloud has answered.
 */
const requestScores = mockRequest('_onGetUserPaiStatisticData', () => new Promise(() => {}));

const { devicesManager } = Iot;
const presence = ConnectDevicePresence.getInstance();
const { mac, pid } = OTHER_WATCH;

// The clock stands at noon on 10 March 2026 in local time (months count from 0), so the seven days
// run from 4 to 10 March. The reply `['01', '00']` means that monitoring is off; `['01', '01']`
// means that it is on.
beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 12) });
  presence.accountDeviceLists = [{ mac } as never];
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'getParamSetting').mockResolvedValue(['01', '00']);
});
// One test moves between time zones. Without this reset, the local dates of the tests after it
// would depend on that.
afterEach(() => setTimeZone(defaultTimeZone));

/**
 * Given params override the defaults. The time is advanced before returning, so that answers that
 * are already available have reached the screen when a test makes its first check.
 */
async function openScreen(params: Partial<VitalityScoreParams> = {}) {
  const navigation = renderScreen(VitalityScoreScreenView, { connectedMac: mac, pid, ...params });
  await advanceTime();
  return navigation;
}

/**
 * Ends with the separator, so the prompt can be placed directly in front of the headline in an
 * expected text.
 */
const prompt = 'Turn on 24/7 heart rate monitoring to get a complete score | OK | ';

/** Returns the total of seven days, and today's score if the screen shows it. */
const getScores = () => [
  /(\S+) \| 7-day/.exec(getScreenText())?.[1],
  /GAINED \| TODAY \| (\S+) \| TOTAL/.exec(getScreenText())?.[1],
];

it('shows the scores of seven days and of today, and opens their explanation', async () => {
  jest.mocked(devicesManager.getParamSetting).mockResolvedValue(['01', '01']);
  // Scores are in thousandths: 50,000 is shown as 50 and 3100 as 3.1. The two days add up to the
  // total (46,900 + 3100), and the parts of today to its value (400 + 1200 + 1500).
  requestScores.mockReturnValue({
    total: { totalPai: 50_000 },
    pai: [
      { logTime: '2026-03-07', val: 46_900, min: 0, medium: 0, max: 46_900 },
      { logTime: '2026-03-10', val: 3100, min: 400, medium: 1200, max: 1500 },
    ],
  });
  const { navigate } = await openScreen();
  expect(getScreenText()).toBe(
    'Ridizo Rurad | 50 | 7-day Ridizo Rurad | 0 | 10 | 20 | 30 | 40 | 50 | ' +
      '03/04 | 03/05 | 03/06 | 03/07 | 03/08 | 03/09 | Today | 2026-03-04~2026-03-10 | ' +
      '7-DAY RIDIZO RURAD | 0 | 100 | RIDIZO RURAD GAINED | TODAY | 3.1 | TOTAL | ' +
      '0.4 | LOW INTENSITY | 1.2 | MEDIUM INTENSITY | 1.5 | HIGH INTENSITY | ' +
      'About Ridizo Rurad | Watch Kesto 2_b3c2 | Data source',
  );
  // The five days without points don't appear in this text, although the chart has a label for
  // each of them.
  expect(getChartValues()).toBe('03/07 46.9, Today 3.1');
  expect(tapChart('Today')).toBe('Today | 3.1');
  const bar = findElement('7-DAY RIDIZO RURAD').nextElementSibling?.firstElementChild;
  // The goal of 100 points is at 86% of the bar.
  expect((bar as HTMLElement).style.width).toBe('43%');
  await tap('About Ridizo Rurad');
  expect(navigate.mock.lastCall).toEqual(['aboutScreen']);

  await tap('Filter by date');
  const [route, params] = navigate.mock.lastCall ?? [];
  expect(route).toBe('dateSelect');
  // Choosing 8 March makes it the last day, so the seven days now start on 2 March.
  act(() => (params as DateSelectParams).dateSelectCallBack(new Date(2026, 2, 8)));
  await advanceTime();
  expect(getScreenText()).toContain('| 03/07 | 03/08 | 2026-03-02~2026-03-08 |');
  // Reduces each request to its watch and the local days of its start and end, which leaves the
  // times of day out of the comparison.
  const requestedDays = requestScores.mock.calls.map(([{ deviceId, startTime, endTime }]) => [
    deviceId,
    new Date(Number(startTime)).getDate(),
    new Date(Number(endTime)).getDate(),
  ]);
  expect(requestedDays).toEqual([
    [mac, 4, 10],
    [mac, 2, 8],
  ]);
});

// The order of titles and texts matters here, not their full wording. The `s` flag lets `.` match
// line breaks within a text.
it('shows each explanation of the score below its question', () => {
  renderScreen(VitalityScoreAbountScreen);
  expect(getScreenText()).toMatch(
    /^About Ridizo Rurad \| What is .* \| Ridizo Rurad shows .* \| How is .* \| Your points .* \| Why is .* \| Nobody /s,
  );
});

// The prompt and today's score are checked separately, because they aren't simply opposites:
// without a watch on the account, neither is shown. If the watch can't say whether monitoring is
// on, the screen stays with its initial state, which has the prompt but not today's score.
it.each([
  [
    'continuous monitoring is turned on',
    () => jest.mocked(devicesManager.getParamSetting).mockResolvedValue(['01', '01']),
    false,
    true,
  ],
  ['continuous monitoring is turned off', () => {}, true, false],
  [
    'the watch responds with another setting',
    () => jest.mocked(devicesManager.getParamSetting).mockResolvedValue(['02', '01']),
    true,
    false,
  ],
  [
    'the watch is not connected',
    () => jest.mocked(devicesManager.isDeviceConnect).mockResolvedValue(false),
    true,
    false,
  ],
  [
    'the account has no watch',
    () => {
      presence.accountDeviceLists = [];
    },
    false,
    false,
  ],
])(
  "decides whether to ask for continuous monitoring and whether to show today's score if %s",
  async (_, setUpWatch, hasPrompt, hasTodayScore) => {
    setUpWatch();
    await openScreen();
    // The `_` is the placeholder for the total, as the cloud's request is still pending. Comparing
    // the start of the text also checks that the prompt comes before the headline.
    expect(getScreenText().startsWith(`Ridizo Rurad | ${hasPrompt ? prompt : ''}_ | 7-day`)).toBe(true);
    expect(getScreenText().includes('TODAY')).toBe(hasTodayScore);
  },
);

it('turns on continuous monitoring, and stops waiting for a watch that does not respond', async () => {
  // This question is never answered, so only the screen's own time limit can end the loading
  // state.
  jest.mocked(devicesManager.getParamSetting).mockReturnValue(new Promise(() => {}));
  const enableMonitoring = jest.spyOn(devicesManager, 'healthFunction').mockResolvedValue(undefined);
  await openScreen();
  expect(getScreenText()).toBe('(loading) | Loading......');
  // After 8 seconds the loading view disappears, and the prompt that it held back becomes visible.
  await advanceTime(8000);
  expect(getScreenText()).toContain(prompt);
  await tap('OK');
  expect(enableMonitoring.mock.calls).toEqual([[mac, 'heartRateDetect', true, '']]);
  expect(getScreenText()).not.toContain(prompt);
});

// The first watch fails at once, so no time needs to pass. The second never answers, and the error
// appears only when the time limit for the request has run out.
it.each<[string, () => Promise<unknown>, number]>([
  ['rejects', () => Promise.reject(new Error('busy')), 0],
  ['does not respond to', () => new Promise(() => {}), 15_000],
])('shows an error if the watch %s the request to turn on monitoring', async (_, respond, timeoutMs) => {
  jest.spyOn(devicesManager, 'healthFunction').mockImplementation(respond);
  await openScreen();
  await tap('OK');
  await advanceTime(timeoutMs);
  expect(getScreenText()).toMatch(/ \| Turning on 24\/7 monitoring failed$/);
  // The prompt must survive the failure, so that the user can try again.
  expect(getScreenText()).toContain(prompt);
});

it('asks the watch whether monitoring is on as soon as it connects', async () => {
  jest.mocked(devicesManager.isDeviceConnect).mockResolvedValue(false);
  jest.mocked(devicesManager.getParamSetting).mockResolvedValue(['01', '01']);
  await openScreen();
  expect(getScreenText()).toContain(prompt);
  // From here the watch is reachable, but the screen learns of it only through the event. The
  // event has the MAC address in upper case, so the comparison with the screen's address must
  // ignore case.
  jest.mocked(devicesManager.isDeviceConnect).mockResolvedValue(true);
  appEvents.emit('ConnectEvent', { mac: mac.toUpperCase(), connected: true });
  await advanceTime();
  expect(getScreenText()).not.toContain(prompt);
  expect(getScreenText()).toContain('TODAY');
});

it("asks the watch and the cloud after the card on the home tab has passed the watch's MAC address", async () => {
  // The watch counts as connected only under its real address. A question with the empty initial
  // address would therefore leave the prompt on the screen.
  jest
    .mocked(devicesManager.isDeviceConnect)
    .mockImplementation(async (requestedMac) => requestedMac === mac);
  jest.mocked(devicesManager.getParamSetting).mockResolvedValue(['01', '01']);
  let resolveParams = () => {};
  const paramsPromise = new Promise<Partial<VitalityScoreParams>>((resolve) => {
    resolveParams = () => resolve({ connectedMac: mac });
  });
  await openScreen({ connectedMac: '', paramsPromise });
  // With an empty address, the request must wait for the promised params.
  expect(requestScores).not.toHaveBeenCalled();
  resolveParams();
  await advanceTime();
  expect(requestScores.mock.calls).toMatchObject([[{ deviceId: mac }]]);
  expect(getScreenText()).not.toContain(prompt);
});

it("shows today's score from the watch before the cloud responds", async () => {
  jest.mocked(devicesManager.getParamSetting).mockResolvedValue(['01', '01']);
  // The report has no value for medium intensity, which is shown as 0. The total of seven days
  // stays empty, because it needs the cloud's response.
  await openScreen({ todayVitalityProps: { currentValue: 9000, lowValue: 4000 } });
  expect(getScreenText()).toContain('| 9 | TOTAL | 4 | LOW INTENSITY | 0 | MEDIUM INTENSITY |');
  expect(getScores()).toEqual(['_', '9']);
});

it("updates the scores after an upload, and today's score when the watch sends it", async () => {
  jest.mocked(devicesManager.getParamSetting).mockResolvedValue(['01', '01']);
  // This response has a total but no days, so the seven days show 9 while today has no score yet.
  requestScores.mockResolvedValueOnce({ total: { totalPai: 9000 } });
  await openScreen();
  expect(getScores()).toEqual(['9', '_']);
  const today = { logTime: '2026-03-10', val: 1000, min: 1000, medium: 0, max: 0 };
  requestScores.mockResolvedValue({ total: { totalPai: 12_000 }, pai: [today] });
  appEvents.emit('RecordsUploaded');
  await advanceTime();
  expect(getScores()).toEqual(['12', '1']);
  // The watch's 2 points replace the cloud's 1 point for today, so the total becomes 12 + (2 - 1)
  // = 13. `timeStamp` is in seconds, hence the division.
  act(() => appEvents.emit('VitalityScoreReceived', { currentValue: 2000, timeStamp: Date.now() / 1000 }));
  await advanceTime();
  expect(getScores()).toEqual(['13', '2']);
});

it('shows the scores of the selected days after a flight', async () => {
  setTimeZone('Europe/Berlin');
  const navigation = await openScreen();
  await tap('Filter by date');
  await openNextScreen(DateSelectScreenView, navigation);
  await tap('Mar 8');
  // Midnight of 8 March in Berlin is 15:00 on 7 March in Los Angeles. If the selection were kept
  // as a mere point in time, the seven days would shift by one.
  setTimeZone('America/Los_Angeles');
  requestScores.mockReturnValue({ total: { totalPai: 3100 }, pai: [{ logTime: '2026-03-08', val: 3100 }] });
  appEvents.emit('TimeZoneUploaded');
  await advanceTime();
  expect(getScreenText()).toContain('| 03/07 | 03/08 | 2026-03-02~2026-03-08 |');
  expect(getChartValues()).toBe('03/08 3.1');
});

// In the first case the request has already failed when the network returns. In the second it is
// still running and fails only after 15 seconds, so the return of the network must be remembered
// until then.
it.each([
  ['after', () => Promise.reject(new Error('offline'))],
  ['during', () => new Promise((_, reject) => setTimeout(reject, 15_000, new Error()))],
])('requests the score again when the network returns %s a failed request', async (when, fail) => {
  const returnNetwork = mockNetwork();
  requestScores.mockImplementationOnce(fail).mockResolvedValueOnce(undefined);
  await openScreen();
  expect(getScores()).toEqual(['_', undefined]);
  // Only a request that has already failed shows the error. The running one shows nothing yet.
  expect(getScreenText().endsWith('Network error')).toBe(when === 'after');
  returnNetwork();
  await advanceTime(15_000);
  // The second request succeeds with an empty response, which counts as 0 points and not as a
  // missing total.
  expect(getScores()).toEqual(['0', undefined]);
  expect(getScreenText()).toContain('| No data |');
});
