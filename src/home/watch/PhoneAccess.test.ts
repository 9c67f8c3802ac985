/*
 * Checks `PhoneAccess` on a test home: when it opens the guide, and when it starts the services
 * for calls and music. The spies are created once for the whole run and shared by the tests, so
 * `start` clears the counts that matter, restores the permissions and sets the stored answer
 * before it registers the listener. The last test uses the guide screen to check that permissions
 * come before the system page.
 */
import { openWhenIdle } from '../../app/navigation/openWhenIdle';
import { createTestNavigation } from '../../app/navigation/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { StorageUtils } from '../../platform/StorageUtils';
import { NOTICE_GUIDE } from '../../platform/storageKeys';
import { systemServices } from '../../platform/systemServices';
import { NoticeGuideScreen } from '../../settings/notify/NoticeGuideScreen';
import { testHome } from '../testing';
import { PhoneAccess } from './PhoneAccess';

jest.mock('../../app/navigation/openWhenIdle', () => ({ openWhenIdle: jest.fn() }));

/**
 * Neither the guide nor the call service is awaited by `onConnected`, so the tests give them a
 * moment before they count.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 20));
const calls = jest.spyOn(Iot.appManager, 'startCallService');
const music = jest.spyOn(Iot.appManager, 'startGetMusic');
const access = jest.spyOn(Iot.devicesManager, 'isNotificationOpenning');
const granted = jest.spyOn(systemServices, 'checkPermissions');

let home: ReturnType<typeof testHome>;
let phoneAccess: PhoneAccess;

async function start(answer: boolean | undefined) {
  const storage = StorageUtils.getInstance();
  if (answer === undefined) storage._remove(NOTICE_GUIDE);
  else await storage._sava3(NOTICE_GUIDE, answer, null);
  // Without this, calls from the previous test or table row would be added to the counts.
  for (const mock of [openWhenIdle, calls, music]) jest.mocked(mock).mockClear();
  // Set anew each time, because the test for calls and music leaves the contacts denied.
  granted.mockResolvedValue({ READ_CALL_LOG: 'granted', READ_CONTACTS: 'granted' });
  home = testHome();
  phoneAccess = new PhoneAccess(home);
  phoneAccess.listen();
}
afterEach(() => home.onUnmount());

// The numbers are guides opened after two connections, then further ones after a watch was added.
// Someone with a stored false gets 0 and then 1.
it.each([
  ['never answered', undefined, 1, 1],
  ['asked for nothing', false, 0, 1],
  ['asked for the access', true, 0, 0],
])(
  'leads to the access after the first connection and with each new watch, for who has %s',
  async (...given) => {
    const [, answer, atStart, afterAdding] = given;
    await start(answer);
    access.mockResolvedValue(false);
    await phoneAccess.onConnected('AA', '1');
    // `isOffered` is set by now, so the second connection must not open another guide.
    await phoneAccess.onConnected('AA', '1');
    await settle();
    expect(openWhenIdle).toHaveBeenCalledTimes(atStart);
    appEvents.emit('AddDeviceFinish', { mac: 'bb', pid: '1', isBound: false, isConnected: true });
    await settle();
    // Counts aren't cleared in between: without an answer, 1 from the connection and 1 from the
    // new watch make 2.
    expect(openWhenIdle).toHaveBeenCalledTimes(atStart + afterAdding);
  },
);

it('listens for calls and music with each connection, as far as the phone allows', async () => {
  await start(undefined);
  access.mockResolvedValue(true);
  await phoneAccess.onConnected('AA', '1');
  await settle();
  expect([openWhenIdle, music, calls].map((mock) => jest.mocked(mock).mock.calls.length)).toEqual([0, 1, 1]);
  // One missing permission is enough to keep calls at 1, while music doesn't depend on it and goes
  // to 2.
  granted.mockResolvedValue({ READ_CALL_LOG: 'granted', READ_CONTACTS: 'denied' });
  await phoneAccess.onConnected('AA', '1');
  await settle();
  expect([music.mock.calls.length, calls.mock.calls.length]).toEqual([2, 1]);
});

it('asks for what calls need before it leads to the page of the system', async () => {
  await start(undefined);
  const asked: string[] = [];
  jest.spyOn(systemServices, 'requestPermissions').mockImplementation(async (names) => {
    asked.push(...names);
    return { READ_CALL_LOG: 'granted', READ_CONTACTS: 'granted', READ_PHONE_STATE: 'granted' };
  });
  // Shares the list with the permission request, so 'page' at its end proves the order.
  jest.spyOn(Iot.devicesManager, 'openNotification').mockImplementation(async () => asked.push('page'));
  const guide = new NoticeGuideScreen(createTestNavigation({ mac: 'aa', pid: '1', userId: '7' }));
  await guide.getAccess();
  await settle();
  expect(asked).toEqual(['READ_CALL_LOG', 'READ_CONTACTS', 'READ_PHONE_STATE', 'page']);
  expect(calls).toHaveBeenCalledTimes(1);
  guide.toggleItem('calls');
  await guide.getAccess();
  // Skips the four entries of the first round. Without calls, no permission is requested again.
  expect(asked.slice(4)).toEqual(['page']);
});
