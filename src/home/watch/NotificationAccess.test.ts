/*
 * Drives `NotificationAccess` through connections and `AddDeviceFinish` events on a test home
 * screen, with spies on the native managers and a mock in place of the navigation to the guide.
 * `setUp` stores the user's earlier answer, creates the spies and registers the listeners, so each
 * test calls it first and then chooses what the phone reports. The last test runs the guide screen
 * itself, to check the order in which it requests access.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { openWhenIdle } from '../../app/navigation/openWhenIdle';
import { createTestNavigation } from '../../app/navigation/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { StorageUtils } from '../../platform/StorageUtils';
import { NOTICE_GUIDE } from '../../platform/storageKeys';
import { systemServices } from '../../platform/systemServices';
import { NoticeGuideScreen } from '../../settings/notify/NoticeGuideScreen';
import { createTestHomeScreen } from '../testing';
import { NotificationAccess } from './NotificationAccess';

jest.mock('../../app/navigation/openWhenIdle', () => ({ openWhenIdle: jest.fn() }));

/**
 * The guide is offered without a promise to await, since its stored answer is loaded in the
 * background. Expectations about it have to wait for that.
 */
const waitForUpdates = () => new Promise((resolve) => setTimeout(resolve, 20));

let startCallService: jest.SpyInstance;
let startGetMusic: jest.SpyInstance;
let isNotificationOpenning: jest.SpyInstance;
let checkPermissions: jest.SpyInstance;
let homeScreen: ReturnType<typeof createTestHomeScreen>;
let notificationAccess: NotificationAccess;

async function setUp(hasRequestedAccess: boolean | undefined) {
  const storage = StorageUtils.getInstance();
  // A removed key stands for a user who has never answered, which the code tells apart from a
  // stored false.
  if (hasRequestedAccess === undefined) storage._remove(NOTICE_GUIDE);
  else await storage._sava3(NOTICE_GUIDE, hasRequestedAccess, null);
  startCallService = jest.spyOn(Iot.appManager, 'startCallService');
  startGetMusic = jest.spyOn(Iot.appManager, 'startGetMusic');
  isNotificationOpenning = jest.spyOn(Iot.devicesManager, 'isNotificationOpenning');
  checkPermissions = jest.spyOn(systemServices, 'checkPermissions');
  checkPermissions.mockResolvedValue({ READ_CALL_LOG: 'granted', READ_CONTACTS: 'granted' });
  homeScreen = createTestHomeScreen();
  notificationAccess = new NotificationAccess(homeScreen);
  notificationAccess.addListeners();
}
afterEach(() => homeScreen.onUnmount());

// The columns are the stored answer, the watches the guide has opened for after two connections,
// and those after another watch was added. The last list includes the earlier one, because the
// calls add up.
it.each([
  ['never answered', undefined, ['AA'], ['AA', 'bb']],
  ['skipped the request', false, [], ['bb']],
  ['requested access', true, [], []],
])('opens the access guide at the right times for a user who has %s', async (...testCase) => {
  const [, hasRequestedAccess, macsAtStart, macsAfterAdding] = testCase;
  const expectGuidesFor = (macs: string[]) =>
    expect(jest.mocked(openWhenIdle).mock.calls).toEqual(
      macs.map((mac) => ['noticeGuide', { mac, pid: '1', userId: '7' }]),
    );
  await setUp(hasRequestedAccess);
  isNotificationOpenning.mockResolvedValue(false);
  await notificationAccess.onWatchConnected('AA', '1');
  // The first call has already set `wasGuideOffered`, so this one opens nothing, even for a user
  // without an answer.
  await notificationAccess.onWatchConnected('AA', '1');
  await waitForUpdates();
  expectGuidesFor(macsAtStart);
  // A new watch passes over `wasGuideOffered` and needs only an answer other than true. A stored
  // false thus opens the guide for 'bb', though it didn't for 'AA'.
  appEvents.emit('AddDeviceFinish', { mac: 'bb', pid: '1', isBound: false, isConnected: true });
  await waitForUpdates();
  expectGuidesFor(macsAfterAdding);
});

it("doesn't open the access guide if the user's answer can't be read", async () => {
  await setUp(true);
  isNotificationOpenning.mockResolvedValue(false);
  // If the failure counted as a missing answer, undefined would pass the check for new watches and
  // the guide would open despite the stored true.
  const getItem = jest.spyOn(AsyncStorage, 'getItem').mockRejectedValue(new Error('The phone is locked.'));
  appEvents.emit('AddDeviceFinish', { mac: 'bb', pid: '1', isBound: false, isConnected: true });
  await waitForUpdates();
  // Restored before the expectation, so that a failure there doesn't leave the storage broken for
  // the next test.
  getItem.mockRestore();
  expect(openWhenIdle).not.toHaveBeenCalled();
});

it('listens for calls and music after each connection, if the phone allows it', async () => {
  await setUp(undefined);
  isNotificationOpenning.mockResolvedValue(true);
  await notificationAccess.onWatchConnected('AA', '1');
  await waitForUpdates();
  expect(
    [openWhenIdle, startGetMusic, startCallService].map((mock) => jest.mocked(mock).mock.calls.length),
  ).toEqual([0, 1, 1]);
  // Calls need both permissions, music only the notification access: the second connection raises
  // music to 2 and leaves calls at 1.
  checkPermissions.mockResolvedValue({ READ_CALL_LOG: 'granted', READ_CONTACTS: 'denied' });
  await notificationAccess.onWatchConnected('AA', '1');
  await waitForUpdates();
  expect([startGetMusic.mock.calls.length, startCallService.mock.calls.length]).toEqual([2, 1]);
});

it('requests the permissions for calls before it opens the system settings', async () => {
  await setUp(undefined);
  const requested: string[] = [];
  // This mock and the one for the settings page write to the same list, which makes their order
  // visible.
  jest.spyOn(systemServices, 'requestPermissions').mockImplementation(async (names) => {
    requested.push(...names);
    return { READ_CALL_LOG: 'granted', READ_CONTACTS: 'granted', READ_PHONE_STATE: 'granted' };
  });
  jest.spyOn(Iot.devicesManager, 'openNotification').mockImplementation(async () => requested.push('page'));
  const guide = new NoticeGuideScreen(createTestNavigation({ mac: 'aa', pid: '1', userId: '7' }));
  await guide.requestNotificationAccess();
  await waitForUpdates();
  expect(requested).toEqual(['READ_CALL_LOG', 'READ_CONTACTS', 'READ_PHONE_STATE', 'page']);
  expect(startCallService).toHaveBeenCalledTimes(1);
  guide.toggleItem('calls');
  await guide.requestNotificationAccess();
  // The first round left four entries, three permissions and the page. With calls switched off,
  // the second adds only the page.
  expect(requested.slice(4)).toEqual(['page']);
});
