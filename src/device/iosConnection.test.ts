/** @jest-environment-options {"url": "http://localhost/?phone=ios"} */

import { appEvents } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import { setToastHandler } from '../platform/showToast';
import { AddDeviceType, ConnectDevicePresence, ConnectState } from './ConnectDevicePresence';
import {
  addDisconnectedWatch,
  FakeWatchCloud,
  getConnectedMacs,
  OTHER_WATCH,
  pressControl,
  pressOnWatch,
  resetWatches,
  startSession,
  switchBluetooth,
  WATCH,
} from './testing';

jest.mock('../cloud/VmWatchFetchAccess');
const mockWatchCloud = new FakeWatchCloud();
mockWatchCloud.mockRequests();

const RETRY_DELAY_MS = 8000;
/**
 * The async variant lets promise callbacks run between timers, so a chain of awaits and timeouts
 * makes progress within one call.
 */
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = mockWatchCloud.fetch as never;
  await resetWatches();
  await addDisconnectedWatch(WATCH);
});

it('scans for a watch before each attempt to connect it', async () => {
  pressOnWatch(WATCH, 'In range', 'off');

  const presence = new ConnectDevicePresence();
  const scan = jest.spyOn(Iot.devicesManager, 'scanBLEDevice');
  startSession(presence);
  await advanceTime(2000);
  // Some phones report all watches nearby.
  appEvents.emit('ScanEvent', { ...OTHER_WATCH, name: '' });
  // WATCH is still out of range, so these 32 seconds (4 × 8000 ms) can only bring failed attempts.
  // They must lead to more than one scan.
  await advanceTime(4 * RETRY_DELAY_MS);
  expect(scan.mock.calls.length).toBeGreaterThan(1);
  pressOnWatch(WATCH, 'In range', 'on');
  await advanceTime(2 * RETRY_DELAY_MS);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);

  const onFound = jest.fn();
  presence._onStartScanDeviceList(AddDeviceType.scanDeviceList, onFound);
  await advanceTime(RETRY_DELAY_MS);
  // The search is for watches to add, so the one that is already connected must not turn up.
  expect(onFound.mock.calls.map(([{ mac }]) => mac)).not.toContain(WATCH.mac);

  const onToast = jest.fn();
  setToastHandler(onToast);
  pressOnWatch(OTHER_WATCH, 'In range', 'off');
  // Not awaited, because the fake clock has to advance before the attempt can end. OTHER_WATCH is
  // out of range: the user gets exactly one toast, and the connection to WATCH must survive the
  // failure.
  void presence._onQrcodeAddDevice(`?m=${OTHER_WATCH.mac}&p=34f72851&t=w&c=02`);
  await advanceTime(RETRY_DELAY_MS);
  expect(onToast.mock.calls).toEqual([['Device not found']]);
  expect(presence.connectState).toBe(ConnectState.connected);
  presence._connectPresenceRelease();
});

it('scans again if the last scan has never ended', async () => {
  const presence = new ConnectDevicePresence();
  pressControl('Phone settings', 'Type of failure', 'no response');
  pressControl('Phone settings', 'Command that fails', 'scanBLEDevice');
  startSession(presence);
  await advanceTime(3000);
  // Commands respond again from here on, but the scan that began earlier is still pending. The
  // watch can connect only if the app stops waiting for it and starts another.
  pressControl('Phone settings', 'Command that fails', 'none');
  await advanceTime(90_000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  presence._connectPresenceRelease();
});

it("keeps looking for the user's watch after its QR code was scanned while it was out of range", async () => {
  pressOnWatch(WATCH, 'In range', 'off');
  const presence = new ConnectDevicePresence();
  startSession(presence);
  await advanceTime(1000);
  const { mac, pid, color } = WATCH;
  // The QR code carries the product ID in hexadecimal, so it is converted here. An ID of 255 would
  // be written as ff.
  void presence._onQrcodeAddDevice(`?m=${mac}&p=${Number(pid).toString(16)}&t=w&c=${color}`);
  await advanceTime(30_000);
  pressOnWatch(WATCH, 'In range', 'on');
  await advanceTime(30_000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  presence._connectPresenceRelease();
});

it('tells the user to turn on Bluetooth if they want to connect a watch', async () => {
  switchBluetooth('off');
  const presence = new ConnectDevicePresence();
  startSession(presence);
  await advanceTime(1000);
  const onConnectPresence = jest.fn();
  // Attached after the session has started, so the mock records only events from here on, such as
  // the answer to the reconnection below.
  const listener = appEvents.addListener('ConnectPresenceEvent', onConnectPresence);
  presence._onReconnectWithMac(WATCH.mac, WATCH.color, WATCH.pid);
  await advanceTime(1000);
  expect(onConnectPresence).toHaveBeenCalledWith({
    category: 'boundFail',
    event: { mac: WATCH.mac, errorInfo: 'turnon_bluetooth' },
  });
  listener.remove();
  switchBluetooth('on');
  await advanceTime(500);
  // The same request as before has to succeed now, so the earlier refusal must not leave anything
  // behind that blocks it.
  presence._onReconnectWithMac(WATCH.mac, WATCH.color, WATCH.pid);
  await advanceTime(10_000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  presence._connectPresenceRelease();
});

it('scans after the first start although iOS reports Bluetooth as off until the user has allowed it', async () => {
  // The status stays false for the whole test, even while the watch connects. An automatic attempt
  // that relied on it would never start the scan that makes iOS ask for the permission.
  jest.spyOn(Iot.devicesManager, 'getBleSwitchStatus').mockResolvedValue(false);
  const presence = new ConnectDevicePresence();
  startSession(presence);
  await advanceTime(10_000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  presence._connectPresenceRelease();
});
