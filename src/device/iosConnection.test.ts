/** @jest-environment-options {"url": "http://localhost/?phone=ios"} */

import { Iot } from '../platform/native/Iot';
import { setToastHandler } from '../platform/showToast';
import { AddDeviceType, ConnectDevicePresence, ConnectState } from './ConnectDevicePresence';
import {
  addDisconnectedWatch,
  FakeAccount,
  getConnectedMacs,
  OTHER_WATCH,
  pressControl,
  pressOnWatch,
  resetWatches,
  startSession,
  WATCH,
} from './testing';

const mockAccount = new FakeAccount();
jest.mock('../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: function VmWatchFetchAccess() {
    return mockAccount.access;
  },
}));

const RETRY = 8000;
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

it('finds a watch by its radio before connecting it, again and again', async () => {
  jest.useFakeTimers();
  globalThis.fetch = mockAccount.fetch as never;
  await resetWatches();
  await addDisconnectedWatch(WATCH);
  pressOnWatch(WATCH, 'In reach', 'off');

  const presence = new ConnectDevicePresence();
  const scan = jest.spyOn(Iot.devicesManager, 'scanBLEDevice');
  startSession(presence);
  await wait(4 * RETRY);
  expect(scan.mock.calls.length).toBeGreaterThan(1);
  pressOnWatch(WATCH, 'In reach', 'on');
  await wait(2 * RETRY);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);

  const found = jest.fn();
  presence._onStartScanDeviceList(AddDeviceType.scanDeviceList, found);
  await wait(RETRY);
  expect(found.mock.calls.map(([{ mac }]) => mac)).not.toContain(WATCH.mac);

  const tell = jest.fn();
  setToastHandler(tell);
  pressOnWatch(OTHER_WATCH, 'In reach', 'off');
  void presence._onQrcodeAddDevice(`?m=${OTHER_WATCH.mac}&p=34f72851&t=w&c=02`);
  await wait(RETRY);
  expect(tell.mock.calls).toEqual([['Device not found']]);
  expect(presence.connectState).toBe(ConnectState.connected);
  presence._connectPresenceRelease();
});

it('searches anew when the phone has never told the end of a search', async () => {
  jest.useFakeTimers();
  await resetWatches();
  await addDisconnectedWatch(WATCH);
  const presence = new ConnectDevicePresence();
  pressControl('Phone settings', 'It fails', 'without an answer');
  pressControl('Phone settings', 'Fails to do', 'scanBLEDevice');
  startSession(presence);
  await wait(3000);
  pressControl('Phone settings', 'Fails to do', 'nothing');
  await wait(90_000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  presence._connectPresenceRelease();
});

it('looks again for the own watch whose code was shown while it was away', async () => {
  jest.useFakeTimers();
  await resetWatches();
  await addDisconnectedWatch(WATCH);
  pressOnWatch(WATCH, 'In reach', 'off');
  const presence = new ConnectDevicePresence();
  startSession(presence);
  await wait(1000);
  const { mac, pid, color } = WATCH;
  void presence._onQrcodeAddDevice(`?m=${mac}&p=${Number(pid).toString(16)}&t=w&c=${color}`);
  await wait(30_000);
  pressOnWatch(WATCH, 'In reach', 'on');
  await wait(30_000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  presence._connectPresenceRelease();
});
