/*
 * Tests both halves of `TimeSync`: the upload of the time zone to the cloud and the sending of the
 * time to the watch. Timers are fake and the phone's time zone is set by hand, so clock changes
 * and timeouts happen on demand. The cached time zone decides whether an upload or a send is due
 * after a connection; after a clock change, the UTC offset remembered by the instance decides.
 */
import { endSession } from '../../cloud/endSession';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { startActivity } from '../../device/activities';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { defaultTimeZone, setTimeZone as setPhoneTimeZone } from '../../platform/testing';
import { createMockServices, createTestHomeScreen } from '../testing';
import { TimeSync } from './TimeSync';

jest.mock('../../cloud/VmWatchFetchAccess');
const setTimeZone = mockRequest('_setTimeZone', () => {});

/**
 * Advancing asynchronously also lets pending promises continue, which the unawaited calls below
 * depend on.
 */
const waitForUpdates = () => jest.advanceTimersByTimeAsync(50);

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  jest.useFakeTimers();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
});

afterEach(() => setPhoneTimeZone(defaultTimeZone));

it('sends the time to the connected watch until the cloud has stored the new time zone', async () => {
  DataCache.getInstance().saveTimeZone('GMT+1');
  jest.spyOn(Iot.appManager, 'getTimeZone').mockResolvedValue('GMT+2');
  const sendCurrentTime = jest.spyOn(Iot.devicesManager, 'sendCurrentTime').mockResolvedValue(undefined);
  const timeSync = new TimeSync(createTestHomeScreen(), createMockServices());

  // Only the first upload fails, so the cache keeps GMT+1, which differs from the phone's GMT+2,
  // and the time is sent. The second upload stores GMT+2, and the count stays at 1.
  setTimeZone.mockRejectedValueOnce(new CloudFailure({ message: 'refused' }));
  await timeSync._onSetTimeZone('GMT+2');
  await timeSync._onSendChangedTimeZone('aa');
  expect(sendCurrentTime.mock.calls).toEqual([['aa', false]]);

  await timeSync._onSetTimeZone('GMT+2');
  await timeSync._onSendChangedTimeZone('aa');
  expect(sendCurrentTime).toHaveBeenCalledTimes(1);
});

it("repeats a failed upload of the next user's time zone", async () => {
  jest.spyOn(Iot.appManager, 'getTimeZone').mockResolvedValue('Asia/Tokyo');
  await new TimeSync(createTestHomeScreen(), createMockServices())._onSetTimeZone('Asia/Tokyo');
  // The first user's upload has cached Asia/Tokyo. If that outlived the session, the new user's
  // zone would count as stored and the retry would be skipped, leaving 2 requests instead of 3.
  endSession();
  startUserSession();
  setTimeZone.mockRejectedValueOnce(new CloudFailure({ message: 'no network' }));
  const timeSync = new TimeSync(createTestHomeScreen(), createMockServices());
  await timeSync._onSetTimeZone('Asia/Tokyo');
  await timeSync.uploadChangedTimeZone();
  expect(setTimeZone).toHaveBeenCalledTimes(3);
});

// Berlin is at UTC+1 when the test starts. One minute after the change it is at UTC+2, so the
// offset goes from -60 to -120; in Tokyo it is -540.
it.each([
  ['the night in which the clocks change', 'Europe/Berlin', '2026-03-29T01:01:00Z'],
  ['a flight', 'Asia/Tokyo', '2026-03-28T23:00:00Z'],
])(
  'sends the time to the connected watch once after %s, and repeats a failed attempt',
  async (_, zone, time) => {
    // Zone and clock are set before `TimeSync` is created, because its constructor takes the
    // current offset as the one already sent.
    setPhoneTimeZone('Europe/Berlin');
    jest.useFakeTimers({ now: new Date('2026-03-28T22:00:00Z') });
    ConnectDevicePresence.getInstance().currentMac = 'aa';
    const sendCurrentTime = jest.spyOn(Iot.devicesManager, 'sendCurrentTime').mockResolvedValue(undefined);
    const timeSync = new TimeSync(createTestHomeScreen(), createMockServices());
    await timeSync.sendTimeAfterClockChange();
    expect(sendCurrentTime).not.toHaveBeenCalled();

    // `Date` uses another time zone only after the app has requested it from the phone.
    jest.spyOn(Iot.appManager, 'getTimeZone').mockImplementation(async () => {
      setPhoneTimeZone(zone);
      return zone;
    });
    jest.setSystemTime(new Date(time));
    // This send never settles, so only the timeout ends it. The old offset is then put back, which
    // makes the next call send again; the one after finds no change. That gives two sends in all.
    sendCurrentTime.mockReturnValueOnce(new Promise(() => {}));
    void timeSync.sendTimeAfterClockChange();
    await jest.advanceTimersByTimeAsync(15_000);
    for (let i = 0; i < 2; i++) await timeSync.sendTimeAfterClockChange();
    expect(sendCurrentTime.mock.calls).toEqual([
      ['aa', false],
      ['aa', false],
    ]);
  },
);

it('sends the time to the connected watch only when it has received a file, even if the clock changes twice', async () => {
  setPhoneTimeZone('Europe/Berlin');
  const sendCurrentTime = jest.spyOn(Iot.devicesManager, 'sendCurrentTime').mockResolvedValue(undefined);
  const timeSync = new TimeSync(createTestHomeScreen(), createMockServices());
  ConnectDevicePresence.getInstance().currentMac = 'aa';
  const endWorkout = startActivity('workout');
  // Only the transfer may hold the time back. The workout runs until after the last expectation,
  // to show that it doesn't.
  const endTransfer = startActivity('transfer');

  // Both calls end up waiting for the transfer. Afterwards the first one reads New York's offset
  // and records it before sending, so the second sees no change and sends nothing.
  for (const timeZone of ['Asia/Tokyo', 'America/New_York']) {
    setPhoneTimeZone(timeZone);
    void timeSync.sendTimeAfterClockChange();
    await waitForUpdates();
  }
  // Another workout ends, but not the transfer.
  startActivity('workout')();
  await waitForUpdates();
  expect(sendCurrentTime).not.toHaveBeenCalled();
  // Meanwhile, the user has connected another watch.
  ConnectDevicePresence.getInstance().currentMac = 'bb';
  endTransfer();
  await waitForUpdates();
  // The watch is looked up after the wait, so the time goes to 'bb', not to the watch connected
  // when the clock changed.
  expect(sendCurrentTime.mock.calls).toEqual([['bb', false]]);
  endWorkout();
});
