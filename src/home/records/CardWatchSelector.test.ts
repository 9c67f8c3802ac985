/*
 * Checks which MAC address the selector hands to `cardQueries._onGetCardData`, and whether it asks
 * the presence to connect. The tests stub `_startConnect`, mostly with a version that calls back
 * at once with a chosen address, and then read the recorded calls. The presence is a singleton
 * that outlives a test, so its address, Bluetooth and list-loaded fields are set again before each
 * selector is built.
 */
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { WatchAppearanceType } from '../../device/enumerations';
import { Iot } from '../../platform/native/Iot';
import { createMockServices, createTestHomeScreen } from '../testing';
import { CardWatchSelector } from './CardWatchSelector';
import { RecordSync } from './RecordSync';

const presence = ConnectDevicePresence.getInstance();
let homeScreen: ReturnType<typeof createTestHomeScreen>;
let services: ReturnType<typeof createMockServices>;
let cardWatchSelector: CardWatchSelector;

beforeEach(() => {
  jest.useFakeTimers();
  presence.currentMac = 'aa:bb';
  Object.assign(presence, { isBleOpen: true, isWatchListLoaded: true });
  homeScreen = createTestHomeScreen();
  services = createMockServices();
  cardWatchSelector = new CardWatchSelector(homeScreen, services);
});

afterEach(() => homeScreen.onUnmount());

it.each([
  ['the connected watch', '["cc:dd"]', true, 'cc:dd'],
  ['the current watch if none is connected', '[]', true, 'ee:ff'],
  ['the current watch if Bluetooth is off', '["cc:dd"]', false, 'ee:ff'],
])('shows the records of %s', async (_, connectedMacsJson, isBleOpen, mac) => {
  presence.isBleOpen = isBleOpen;
  jest.spyOn(Iot.devicesManager, 'getAllConnectedDevice').mockResolvedValue(connectedMacsJson);
  // The callback brings 'ee:ff' and the native list 'cc:dd', so the address that arrives tells
  // which of the two ways was taken.
  jest.spyOn(presence, '_startConnect').mockImplementation((_isStart, onDone) => onDone?.([], 'ee:ff'));
  await cardWatchSelector._onGetAllConnectDevice();
  await jest.advanceTimersByTimeAsync(0);
  // The whole list of calls is compared, so a second selection would fail the test as well.
  expect(services.cardQueries._onGetCardData.mock.calls.map(([mac]) => mac)).toEqual([mac]);
});

it('selects the last known watch at once, and a connected watch before it sends records', async () => {
  jest.spyOn(presence, '_startConnect').mockImplementation((_isStart, onDone) => onDone?.([], 'ee:ff'));
  // A promise that never settles acts as a cloud request without an answer: a known address must
  // be selected without waiting for it.
  Object.assign(cardWatchSelector, { lastUploadDeviceId: new Promise(() => {}) });
  cardWatchSelector._onCheckIsRefreshCardData(true);
  await jest.advanceTimersByTimeAsync(0);
  jest
    .spyOn(Iot.devicesManager, 'queryDataNotUpload')
    .mockImplementation(async () => void services.cardQueries._onGetCardData('reported'));
  // Nothing is awaited before the expectation, so the selection of 'aa:bb' and the query that logs
  // 'reported' must both happen synchronously in this call, in that order.
  new RecordSync(homeScreen, services).onWatchConnected();
  expect(services.cardQueries._onGetCardData.mock.calls.map(([mac]) => mac)).toEqual([
    'ee:ff',
    'aa:bb',
    'reported',
  ]);
});

it("shows the cards of the watch's model while the watch is disconnected", () => {
  Object.assign(presence, { pid: WatchAppearanceType.square2 });
  jest.spyOn(presence, '_startConnect').mockImplementation((_isStart, onDone) => onDone?.([], 'ee:ff'));
  cardWatchSelector._onCheckIsRefreshCardData(true);
  expect(homeScreen.state.pid).toBe(WatchAppearanceType.square2);
});

it.each([
  ['selects the records of all watches if the account has none', true, ['']],
  ["selects no watch while the account's watches are unknown", false, []],
])('%s', async (_, isWatchListLoaded, expectedMacs) => {
  Object.assign(presence, { isWatchListLoaded });
  jest.spyOn(presence, '_startConnect').mockImplementation((_isStart, onDone) => onDone?.([], ''));
  cardWatchSelector._onCheckIsRefreshCardData(true);
  // With the list loaded, the callback awaits `lastUploadDeviceId` before it selects, so pending
  // promises must run before the calls are read.
  await jest.advanceTimersByTimeAsync(0);
  expect(services.cardQueries._onGetCardData.mock.calls.map(([mac]) => mac)).toEqual(expectedMacs);
});

it.each([
  ['there was no network at the start', false, [], true],
  ['the account had no watch', true, [], true],
  ['the watch is known', true, [{ mac: 'ee:ff' }], false],
])(
  "connects the account's watch only while it is unknown: %s",
  async (_, isWatchListLoaded, accountDeviceLists, isConnecting) => {
    Object.assign(presence, { isWatchListLoaded, accountDeviceLists });
    jest.spyOn(Iot.devicesManager, 'getAllConnectedDevice').mockResolvedValue('[]');
    const startConnect = jest.spyOn(presence, '_startConnect').mockImplementation();
    // `spyOn` returns the existing mock if the method is still spied on, so calls of earlier rows
    // have to be cleared before the exact comparison.
    startConnect.mockClear();
    await cardWatchSelector._onGetAllConnectDevice();
    // With a loaded list of one watch, `!true || 1 === 0` gives false; an unloaded or empty list
    // gives true.
    expect(startConnect.mock.calls).toEqual([[isConnecting, expect.any(Function)]]);
  },
);
