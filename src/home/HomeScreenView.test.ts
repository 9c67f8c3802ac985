/*
 * Renders the whole home tab against a mocked cloud, a mocked watch and a fixed clock, then checks
 * the text on the screen and the screens that taps open. The cloud handlers near the top read
 * `responseDelayMs`, `isCloudReachable` and `cycleStartMs` when a request arrives, so a test
 * changes these variables to change later responses. `beforeEach` sets them back. Time passes
 * through `advanceTime`, so a test usually sets up the cloud, calls `openTab`, emits events or
 * taps, and advances the clock before it checks the text.
 */
import { act, fireEvent } from '@testing-library/react';
import { advanceTime, findElement, getScreenText, renderScreen, tap } from '../app/navigation/screenTesting';
import { CloudFailure } from '../cloud/http';
import { mockRequest } from '../cloud/testing';
import { startUserSession } from '../cloud/UserSession';
import { ConnectDevicePresence, ConnectState, PEER_REMOVED } from '../device/ConnectDevicePresence';
import { OTHER_WATCH } from '../device/testing';
import { DataCache, LengthUnit } from '../platform/DataCache';
import type { ConnectPresenceEvent } from '../platform/eventPayloads';
import { appEvents } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import type { FemaleCycleConfig } from '../platform/native/watchLists';
import { recordStore } from '../platform/storage/RecordStore';
import { ACCOUNT_INFO, USER_INFO, USER_INFOS } from '../platform/storageKeys';
import { sendProfile } from '../profile/tab/sendToWatch';
import { HomeScreenView } from './HomeScreenView';
import { createHexRecord, testLoginInfo } from './testing';

const { mac, pid } = OTHER_WATCH;
/**
 * The month index 2 is March, and the time is local. A missing hour or minute counts as zero, so
 * `getMs(9)` is the start of 9 March. The cast lets the optional parts be spread into the `Date`
 * constructor.
 */
const getMs = (...date: [day: number, hour?: number, minute?: number]) =>
  new Date(2026, 2, ...(date as [number])).getTime();
/**
 * The records hold seconds, while the screens get their `latestDate` in milliseconds, so both
 * forms are needed for the same moment.
 */
const getSeconds = (...date: Parameters<typeof getMs>) => getMs(...date) / 1000;

/** By type, the records in the cloud. Each is from another day. */
const recordsInCloud: Record<string, string[]> = {
  // Steps, metres, kilocalories, minutes of exercise, and how often the user stood up.
  86: [createHexRecord([getSeconds(10, 14)], [6543], [4321], [321, 2], [25, 2], [7, 1])],
  // Seconds, sport, heart rate, kilocalories, steps and metres of a workout.
  87: [createHexRecord([getSeconds(9, 18)], [1860, 2], [2, 1], [131, 1], [287, 2], [3800], [5120])],
  157: [createHexRecord([getSeconds(8, 9)], [42])],
  85: [createHexRecord([getSeconds(7, 9)], [97])],
  83: [createHexRecord([getSeconds(6, 9)], [68])],
  88: [createHexRecord([getSeconds(4, 23, 10)], [getSeconds(5, 6, 50)], [0], [0], [0, 2])],
  341: [createHexRecord([getSeconds(7, 23)], [12_000]), createHexRecord([getSeconds(8, 23)], [15_500])],
};

/** Encrypts a value, as the cloud stores it. */
const encrypt = (value: number) => Iot.appManager.aesEncrypt(String(value));

// Jest moves this call above the imports, so the modules imported above already get the mock.
jest.mock('../cloud/VmWatchFetchAccess');

/** How long the cloud takes to respond to requests for records and for the profile. */
let responseDelayMs: number;
let isCloudReachable: boolean;
/**
 * The delay comes before the check, so a failure takes as long as a response, and
 * `isCloudReachable` counts as it is when the delay ends. The timer is a fake one: even with a
 * delay of 0, nothing arrives until a test advances the time.
 */
async function waitForCloud(): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve, responseDelayMs));
  if (!isCloudReachable) throw new CloudFailure({ message: 'no network' });
}
// A type without an entry in `recordsInCloud` gives an empty list, not an error. Each record names
// the same watch, and the test that starts without a device ID expects this address in the end.
mockRequest('_onQueryUserExeciseDatas', async ({ functionId }) => {
  await waitForCloud();
  const records = recordsInCloud[functionId] ?? [];
  return { list: records.map((functionData) => ({ functionId, functionData, deviceId: mac })) };
});
// The 27,600 seconds are 7 h 40 min, exactly the time from 23:10 to 06:50. This handler doesn't
// call `waitForCloud`, so `responseDelayMs` and `isCloudReachable` don't affect it.
mockRequest('_onQueryUserHeartRateStaticDatas', () => ({
  total: {},
  sleep_data: [{ startTime: '2026-03-04 23:10:00', endTime: '2026-03-05 06:50:00', lightSleepTime: 27_600 }],
}));
// The card shows the sum of these loads: 200 + 150 = 350, which the first test expects as "350
// High".
mockRequest('_onGetTrainingLoadData', () => ({
  motion_mode: [{ trainingLoad: 200 }, { trainingLoad: 150 }],
}));
/** First day of the latest period. */
let cycleStartMs: number;
// Reads `cycleStartMs` on each request, so a test can move the start of the period between two
// loads of the card. With the start on 9 March and the clock on 10 March, the card shows period
// day 2.
mockRequest('_onGetWomenHealthData', async () => ({
  femaleRecentTime: await encrypt(cycleStartMs),
  femaleEndTime: await encrypt(getMs(12)),
  femalePeriod: await encrypt(4),
  femaleCycle: await encrypt(28),
}));
// These goals are the divisors for the rings: 321 of 428 kilocalories, 25 of 50 minutes and 7 of
// 28 times standing up. A response without `exercisePlan` leads to the profile guide, as the test
// of a new account shows.
mockRequest('_onQueryUserNewInfoData', async () => {
  await waitForCloud();
  return {
    unitLength: LengthUnit.CM_KM,
    exercisePlan: {
      step: await encrypt(8000),
      heat: await encrypt(428),
      trainingTime: await encrypt(50),
      standCount: await encrypt(28),
    },
  };
});
mockRequest('_onCheckClientIdUrl', () => true);
mockRequest('_onRefreshToken', () => Promise.reject(new CloudFailure({ message: 'no network' })));
mockRequest('_onGetProductInfo', () => ({ productions: [] }));
mockRequest('_onGetProductImage', () => []);
mockRequest('_setTimeZone', () => {});
mockRequest('_onGetWeather', () => Promise.reject(new CloudFailure({ message: 'no network' })));
mockRequest('_onGetDeviceListUrl', () => []);

/**
 * `act` applies the state changes that the event causes before it returns, so a test can check the
 * text on the next line.
 */
const emitPresenceEvent = (
  category: ConnectPresenceEvent['category'],
  event: ConnectPresenceEvent['event'],
) => act(() => appEvents.emit('ConnectPresenceEvent', { category, event }));

/** Opens the tab. By default, waits until the cards show the data from the cloud. */
async function openTab(waitMs = 2000) {
  const navigation = renderScreen(HomeScreenView, { clientId: 'phone' });
  await advanceTime(waitMs);
  /** Taps an element, and returns the name and the params of the screen that this opens. */
  const tapAndGetScreen = async (text: string | RegExp) => {
    // Forgets earlier navigations, so a tap that opens nothing returns undefined instead of the
    // previous screen. This also lets one test tap several cards in turn.
    navigation.navigate.mockClear();
    await tap(text);
    return navigation.navigate.mock.lastCall;
  };
  return { navigation, tapAndGetScreen };
}

/** Returns the reached share of each goal, from the outer to the inner ring. A full ring has 270 degrees. */
function getReachedShares(): number[] {
  // Both coordinates of the centre that the rings share, in the units of their paths.
  const center = 75;
  // The last three paths are the rings. The others are their background.
  const rings = [...document.querySelectorAll('path')].slice(-3);
  return rings.map((ring) => {
    // The last two numbers of a path are the point where its arc ends. The split needs them to be
    // separated by spaces.
    const [x = 0, y = 0] = (ring.getAttribute('d') ?? '').split(' ').slice(-2).map(Number);
    // The angle runs clockwise from the top. `y` is subtracted from the centre because it grows
    // downwards in an SVG.
    const degrees = (Math.atan2(x - center, center - y) * 180) / Math.PI;
    // `atan2` returns negative angles for the left half, so they are moved into the range from 0
    // to 360. An arc that ends at -157.5 degrees becomes 202.5, and 202.5 / 270 = 0.75. An end
    // point straight to the left is at 270 degrees, a share of 1.
    return Number((((degrees + 360) % 360) / 270).toFixed(2));
  });
}

// Gives each test the same user, watch, clock and cloud. The cache has to be loaded before its
// properties are replaced and filled below.
beforeEach(async () => {
  const cache = DataCache.getInstance();
  await cache.whenLoaded;
  await recordStore.save(USER_INFO, testLoginInfo);
  await recordStore.remove(USER_INFOS);
  // 10 March 2026 is a Tuesday. The records in the cloud are from the days before it, back to the
  // night from 4 to 5 March, so the cards can name their day by its weekday.
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 15, 20) });
  // A new object for each test, so a test can change a field of it, such as `deviceId`, without an
  // effect on the next one.
  jest.replaceProperty(cache, 'lastTimeDeviceInfo', { deviceId: mac, totalNumber: 1, pid, userId: 7 });
  startUserSession();
  cycleStartMs = getMs(9);
  responseDelayMs = 0;
  isCloudReachable = true;
  // These tokens come back as `userCode` and `vmCode` in the params of the exercise screen.
  Object.assign(cache.autoLoginCache, { jwtToken: 'jwt', vmtoken: 'vm' });
});

// Covers the way from the raw records to the text. For example, a workout of 5120 metres and 1860
// seconds becomes 5.12 km and 31 min.
it('shows each value with its unit and day, and how much of each goal is reached', async () => {
  await openTab();
  expect(getScreenText()).toBe(
    [
      'DISCONNECTED',
      'TODAY | Steps 6,543 | 321 | Calories | 25 | Exercise time | 7 | Stand',
      'EXERCISE | Mon. | 5.12 km | 31 min | 287 Kcal',
      '42 | STRESS/Sun. | 97% | BLOOD OXYGEN/Sat.',
      'HEART RATE | Fri. | 68 BPM | 00:00 | 24:00',
      'SLEEP | Thu. | 23:10 | 06:50',
      'Cycles | Period day 2 | 03/07 | 03/13',
      'Ridizo Rurad | Sun. | 0 | 100',
      'TRAINING LOAD | Mon. | LOW | OVER',
    ].join(' | '),
  );
  // The score adds up both records, 12,000 + 15,500 = 27,500, and shows the sum in thousands. The
  // day is that of the newer record, Sunday 8 March.
  expect(findElement('Ridizo Rurad, Sun., 27.5')).toBeTruthy();
  expect(findElement('TRAINING LOAD, Mon., 350 High')).toBeTruthy();
  // Calories, exercise time and standing, from the outer to the inner ring: 321 / 428, 25 / 50 and
  // 7 / 28. The steps have no ring.
  expect(getReachedShares()).toEqual([0.75, 0.5, 0.25]);
  // No time passes between this change and the check, so the card has to convert the distance it
  // already has: 5.12 km are 3.18 miles.
  act(() => DataCache.getInstance().saveLengthUnit(LengthUnit.IN_MI));
  expect(getScreenText()).toContain('EXERCISE | Mon. | 3.18 mi | 31 min');
});

it('shows new values from the watch at once', async () => {
  await openTab();
  const steps = createHexRecord([getSeconds(10, 15)], [7654], [5432], [345, 2], [31, 2], [8, 1]);
  const heartRate = createHexRecord([getSeconds(10, 15, 19)], [77]);
  // The two events carry their data differently: the activity is a JSON list of records, the heart
  // rate a single bare record. Both are newer than the records from the cloud. The clock isn't
  // advanced afterwards, which is what "at once" means here.
  act(() => {
    appEvents.emit('DeviceBaseEvent', { category: '86', value: JSON.stringify([steps]) });
    appEvents.emit('DeviceBaseEvent', { category: 'currentHeart', value: heartRate });
  });
  expect(getScreenText()).toContain('TODAY | Steps 7,654 | 345 | Calories | 31 | Exercise time | 8 | Stand');
  expect(getScreenText()).toContain('HEART RATE | Today | 77 BPM');
});

// The account is stored without `isAes`, which marks it as plain text. Opening the tab is enough
// to have it stored again in encrypted form.
it('encrypts the password of a user whose account is still stored as plain text', async () => {
  await recordStore.save(ACCOUNT_INFO, { account: 'ada@example.com', password: 'secret' });
  await openTab();
  const storedAccount = await recordStore.load(ACCOUNT_INFO);
  expect(storedAccount).toMatchObject({ isAes: true, password: expect.not.stringContaining('secret') });
});

it("starts today's activity at zero on a new day", async () => {
  await openTab();
  // Moves the date without running timers, so the cards learn of the new day from the event. The
  // activity of 10 March must then no longer count as today's.
  jest.setSystemTime(getMs(11));
  act(() => appEvents.emit('NewDay', { previousDay: '2026-03-10' }));
  expect(getScreenText()).toContain('TODAY | Steps 0 | 0 | Calories | 0 | Exercise time | 0 | Stand');
});

it('loads what is missing when the user pulls down', async () => {
  isCloudReachable = false;
  // Every request that uses `waitForCloud` fails during this time, so the values stay unknown and
  // appear as underscores, not as zeros.
  await openTab(10_000);
  expect(getScreenText()).toContain('TODAY | Steps _ | _ | Calories');
  isCloudReachable = true;
  // Long enough that the check 500 ms after the pull still finds the cards loading. The next 3000
  // ms then go past the response.
  responseDelayMs = 1500;
  // The `Event` constructor ignores `pointerType` and `pageY`, so they are assigned to the
  // finished event. The three calls below drag the content down by 200.
  const movePointer = (type: string, pageY: number) =>
    fireEvent(
      findElement('TODAY'),
      Object.assign(new Event(type, { bubbles: true }), { pointerType: 'mouse', pageY }),
    );
  movePointer('pointerdown', 100);
  movePointer('pointermove', 300);
  movePointer('pointerup', 300);
  await advanceTime(500);
  expect(getScreenText()).toContain('(loading)');
  await advanceTime(3000);
  expect(getScreenText()).toContain('TODAY | Steps 6,543 | 321');
});

// Everything has loaded by now, so the params must be final. `toEqual` would fail if a screen also
// got a `paramsPromise`.
it('opens each screen at the newest record of its card', async () => {
  const { tapAndGetScreen } = await openTab();
  const connectedMac = mac;
  const commonParams = { loginInfo: testLoginInfo, connectedMac };
  // The goals come from the mocked profile, except for the distance, which that response doesn't
  // contain.
  const targetData = { stepValue: 8000, distanceValue: 5, kcalValue: 428, exerDuration: 50, standTime: 28 };
  for (const [card, screen, params] of [
    ['TODAY', 'todayTargetStatisticScreen', { mac, targetData }],
    [
      'EXERCISE',
      'historyDataScreen',
      { ...commonParams, userCode: 'jwt', vmCode: 'vm', latestDate: getMs(9, 18) },
    ],
    [/STRESS/, 'statisticsStressScreen', { ...commonParams, latestDate: getMs(8, 9) }],
    [/OXYGEN/, 'statisticBloodOxygen', { ...commonParams, latestDate: getMs(7, 9) }],
    ['HEART RATE', 'statisHeartRateScreen', { ...commonParams, latestDate: getMs(6, 9) }],
    ['SLEEP', 'statisticsSleepScreen', { ...commonParams, latestDate: getMs(5, 3) - 1, pid }],
    ['Ridizo Rurad', 'vitalityScoreScreen', { connectedMac, pid, todayVitalityProps: {} }],
    ['TRAINING LOAD', 'trainingLoadScreen', { connectedMac, pid }],
  ] as const)
    expect(await tapAndGetScreen(card)).toEqual([screen, params]);
});

// The delay of 5 seconds keeps all three cards waiting when they are tapped. Each screen opens at
// once with what is known, here an empty address and no date, and gets a promise for the rest. The
// today screen waits for the goals, so its promise has another name.
it('opens a screen whose card is still loading, and passes the final params once they are known', async () => {
  DataCache.getInstance().lastTimeDeviceInfo.deviceId = '';
  responseDelayMs = 5000;
  const { tapAndGetScreen } = await openTab(0);
  const [, params] = (await tapAndGetScreen(/STRESS/)) ?? [];
  const [, exerciseParams] = (await tapAndGetScreen('EXERCISE')) ?? [];
  const [, todayParams] = (await tapAndGetScreen('TODAY')) ?? [];
  expect(params).toMatchObject({ connectedMac: '', latestDate: undefined });
  // Has to pass before the promises are awaited. Their responses depend on fake timers, so
  // awaiting them first would never end.
  await advanceTime(12_000);
  expect(await (params as { paramsPromise: Promise<object> }).paramsPromise).toEqual({
    loginInfo: testLoginInfo,
    connectedMac: mac,
    latestDate: getMs(8, 9),
  });
  expect(await (exerciseParams as { paramsPromise: Promise<object> }).paramsPromise).toMatchObject({
    connectedMac: mac,
  });
  expect(await (todayParams as { goalsPromise: Promise<object> }).goalsPromise).toMatchObject({
    stepValue: 8000,
  });
});

it('opens the cycle screens only if the watch is connected', async () => {
  const { tapAndGetScreen } = await openTab();
  // Undefined means that the tap opened no screen. The message below is the only answer the user
  // gets.
  expect(await tapAndGetScreen('Cycles')).toBeUndefined();
  expect(getScreenText()).toContain('Please connect the device first');
});

it('opens the cycle setup until it is done, and reloads the card after the cycle screens are closed', async () => {
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  const { tapAndGetScreen } = await openTab();
  ConnectDevicePresence.getInstance().currentMac = mac;
  // With this configuration from the watch, the card counts as not set up yet, so the next tap
  // leads to the setup screen.
  appEvents.emit('FemaleConfigEvent', { notifySwitch: false, cycleStartDate: '0' } as FemaleCycleConfig);
  const [setupRoute, setupParams] = (await tapAndGetScreen('Cycles')) ?? [];
  expect(setupRoute).toBe('cycleSettingScreen');
  // The setup starts from today and a period of 5 days, not from the start on 9 March and the 4
  // days that the cloud has.
  expect(setupParams).toMatchObject({
    mac,
    recentDate: '2026-03-10',
    period: 5,
    cycle: 28,
    isFirstUse: true,
  });
  // Plays the part of the setup screen, which reports that the user has finished. From then on,
  // the same card opens the health screen.
  act((setupParams as { onCycleConfigChange(): void }).onCycleConfigChange);

  const [route, params] = (await tapAndGetScreen('Cycles')) ?? [];
  expect(route).toBe('femaleHealthScreen');
  expect(params).toMatchObject({ connectedMac: mac, isFirstUse: false });
  // Changes the cloud before the callback, so that a reload can be told from the old content: a
  // period that starts today is at day 1.
  cycleStartMs = getMs(10);
  (params as { cycleCallback(): void }).cycleCallback();
  // The reload waits about a second after the callback, so the card must still show the old day
  // after 900 ms.
  await advanceTime(900);
  expect(getScreenText()).toContain('Cycles | Period day 2');
  await advanceTime();
  expect(getScreenText()).toContain('Cycles | Period day 1');
});

it('shows the state of the connection, and offers new firmware until the user closes the notice', async () => {
  jest.spyOn(Iot.devicesManager, 'getFirmwareVersion').mockResolvedValue('1.0.0.0');
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  // Holds the text once per language, between tags. The notice must show the English part alone,
  // without its tags.
  const description = '<en-US>Better sleep</en-US><zh-CN>更好</zh-CN>';
  mockRequest('_onCheckOtaAvailable', () => [{ newVersion: '1.0.1.0', description }]);
  const { tapAndGetScreen } = await openTab();
  // The level is a hexadecimal string: 50 stands for 80 percent, which the firmware screen gets
  // below.
  appEvents.emit('DeviceBaseEvent', { category: 'battery', battery: '50' });
  emitPresenceEvent('deviceConnectState', { mac, deviceState: ConnectState.connecting });
  expect(getScreenText()).toMatch(/^CONNECTING… \| TODAY/);
  emitPresenceEvent('deviceConnectState', { mac, deviceState: ConnectState.connected });
  // The notice needs the firmware version of the watch and the answer of the cloud, so some time
  // has to pass after the connection.
  await advanceTime();
  expect(getScreenText()).toMatch(
    /^CONNECTED \| THE LATEST VERSION V 1\.0\.1\.0 \| Update log：Better sleep \| TODAY/,
  );
  expect(await tapAndGetScreen(/LATEST/)).toEqual([
    'otaScreen',
    expect.objectContaining({ mac, swVersion: '1.0.0.0', battery: 80 }),
  ]);
  // Closing the notice must leave the state of the connection in the header.
  await tap('CANCEL');
  expect(getScreenText()).toMatch(/^CONNECTED \| TODAY/);
});

it('tells the user to remove a pairing that the watch has removed', async () => {
  await openTab();
  ConnectDevicePresence.getInstance().currentMac = mac;
  emitPresenceEvent('boundFail', { mac, errorInfo: PEER_REMOVED });
  await advanceTime();
  // The comparison is with the whole text, so the dialog must be all that the user can read while
  // it is open.
  expect(getScreenText()).toBe(
    'Please go to the Bluetooth settings and forget this device | GOT IT | GO TO SETTINGS',
  );
  await tap('GOT IT');
  expect(getScreenText()).toMatch(/^DISCONNECTED \| TODAY/);
});

it('shows the profile guide of a new account only on the home tab', async () => {
  mockRequest('_onQueryUserNewInfoData', async () => {
    await waitForCloud();
    return { unitLength: LengthUnit.CM_KM };
  });
  // Longer than the 2 seconds that `openTab` waits, so the profile arrives when the tab has
  // already lost the focus.
  responseDelayMs = 3000;
  const { navigation } = await openTab();
  // The mock and the event go together: one answers code that asks for the focus, the other tells
  // code that listens for a change.
  const isFocused = jest.spyOn(navigation, 'isFocused').mockReturnValue(false);
  act(() => navigation.emit('didBlur'));
  await advanceTime(5000);
  expect(getScreenText()).toMatch(/^DISCONNECTED \| TODAY/);
  // The user closes the screen with their personal information.
  await sendProfile({ name: 'Ada' });
  // Back on the tab, the guide that was held back appears, although the profile arrived while
  // another screen was open.
  isFocused.mockReturnValue(true);
  act(() => navigation.emit('didFocus'));
  await advanceTime(5000);
  expect(getScreenText()).toMatch(/^SKIP \| Unit settings/);
});

it('searches for watches when the user taps "Add device", until another screen opens', async () => {
  const { navigation } = await openTab();
  await tap('Add device', 'CONFIRM');
  expect(getScreenText()).toContain('Select the device you are trying to set up | QIV Watch Kesto_a2b1');
  // Losing the focus must end the search and close its sheet, without a tap by the user.
  act(() => navigation.emit('didBlur'));
  expect(getScreenText()).toMatch(/^DISCONNECTED \| TODAY/);
});
