/*
 * Runs the simulated phone's native modules end to end and compares their answers with what the
 * app receives on Android and iOS. Tests that need a watch go through `startConnectedPhone`, which
 * binds one and empties the event list; the others use a bare test phone. The clock is fake and
 * starts at the same moment for each test, so nothing that waits on a timer moves until a test
 * advances it. Dates in expected file names and timestamps depend on that starting moment.
 */
import { defaultTimeZone, setTimeZone } from '../../src/platform/testing';
import { NEW_WATCHES, type WatchInfo } from '../watch/watchInfo';
import { createSystemServices } from './createSystemServices';
import { setNotificationAccess } from './pairing';
import { bindWatch, createTestPhone, type TestPhone } from './testing';

/**
 * The cast promises that the list has at least two entries. The limits below differ between these
 * two watches, so their order in the list matters.
 */
const [firstWatchInfo, secondWatchInfo] = NEW_WATCHES as [WatchInfo, WatchInfo];
type Devices = TestPhone['modules']['RNIotDevicesManager'];

// Months count from zero, so this is 10 March 2026, 09:30 local time. The log tests expect file
// names that follow from this date.
beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9, 30) });
});
// The test about the clock change switches to another time zone. Without this reset, later tests
// would run in that zone.
afterEach(() => setTimeZone(defaultTimeZone));

/**
 * Binding can emit events of its own, so the list is emptied afterwards and tests see only what
 * they cause. Setting the length keeps the same array, which the phone may still be adding to.
 */
const startConnectedPhone = async (os: 'android' | 'ios', watchInfo = secondWatchInfo) => {
  const phone = createTestPhone(os);
  await bindWatch(phone, watchInfo);
  phone.events.length = 0;
  return phone;
};

/**
 * Seconds since midnight, as text: 43200 / 3600 = 12:00 and 50400 / 3600 = 14:00.
 */
const MIDDAY_BREAK = { startTime: '43200', endTime: '50400' };
/**
 * Android packs these four values into one hexadecimal text in another order: 45 is 2D, 120 is 78,
 * 165 is A5 and 85 is 55, which gives `2D78A555`.
 */
const THRESHOLDS = {
  staticHeartRateHigh: 120,
  staticHeartRateLow: 45,
  sportHeartRateHigh: 165,
  staticBloodOxyLow: 85,
};

/**
 * Each case holds a name, a write, a read, and the expected results on Android and on iOS. Android
 * mostly returns JSON text, iOS parsed values. Numbers may change base: 90 minutes read `5a` on
 * Android but `90` on iOS, while the goals are hexadecimal on both. There, a distance of 4 becomes
 * 4000, or `fa0`. An alarm without repeat days comes back with seven zeros, and an empty card slot
 * keeps its place between its neighbours.
 */
const settingCases: [
  string,
  (devices: Devices) => Promise<unknown>,
  (devices: Devices) => Promise<unknown>,
  unknown,
  unknown,
][] = [
  [
    'a measurement with its code',
    (devices) => devices.healthFunction('', 'oxygenDetect', false, ''),
    (devices) => devices.getParamSetting('oxygenDetect'),
    '["02","00"]',
    ['02', '00'],
  ],
  [
    'a switch',
    (devices) => devices.switchDisturbMode('', 'disturbMode', true),
    (devices) => devices.getParamSetting('disturbMode'),
    '["01"]',
    ['01'],
  ],
  [
    'a reminder every 90 minutes',
    (devices) => devices.sendSedenWaterReminder('', 'waterRemind', true, '90', MIDDAY_BREAK),
    (devices) => devices.getParamSetting('waterRemind'),
    '["01","5a","43200","50400"]',
    ['01', '90', '43200', '50400'],
  ],
  [
    'the goals',
    (devices) => devices.setDailyTargetToQIV(JSON.stringify({ steps: '2000', distance: '4', calory: '400' })),
    (devices) => devices.getParamSetting('motionTarget'),
    '["7d0","fa0","190"]',
    ['7d0', 'fa0', '190'],
  ],
  [
    'the alerts',
    (devices) => devices.setHealtKeepMonitor('', THRESHOLDS),
    (devices) => devices.getHealtKeepMonitor(''),
    '2D78A555',
    THRESHOLDS,
  ],
  [
    'the alarms',
    (devices) =>
      devices.setAlarmClock('', [
        { time: '06:30', id: '00', switcher: true, repeatPriod: '', reserved: 'FF', label: 'Run' },
      ]),
    async (devices) => JSON.parse(await devices.getAlarmClock('')),
    [{ time: '06:30', switcher: true, repeatPriod: '0000000', label: 'Run' }],
    [{ time: '06:30', onOff: true, repeat: '0000000', label: 'Run', clockId: 0 }],
  ],
  [
    'card pages with an empty slot',
    (devices) =>
      devices.setQuickCardList('', [
        {
          key: '0',
          id: 0,
          imageList: [
            { index: 2, sportId: 0 },
            { index: 0, sportId: 0 },
            { index: 88, sportId: 5 },
          ],
        },
      ]),
    (devices) => devices.getQuickCardList(''),
    '[{"assemblyList":[{"assemblyId":2,"sportId":0},{"assemblyId":0,"sportId":0},{"assemblyId":88,"sportId":5}]}]',
    [
      {
        assemblyList: [
          { assemblyId: 2, sportId: 0 },
          { assemblyId: 0, sportId: 0 },
          { assemblyId: 88, sportId: 5 },
        ],
      },
    ],
  ],
];

// Runs every setting case once per system, because the same write must read back in a different
// form on each.
describe.each(['android', 'ios'] as const)('a watch on %s', (os) => {
  it.each(settingCases)('saves and returns %s', async (_name, write, read, androidValue, iosValue) => {
    const devices = (await startConnectedPhone(os)).modules.RNIotDevicesManager;
    await write(devices);
    expect(await read(devices)).toEqual(os === 'android' ? androidValue : iosValue);
  });
});

/**
 * Repeats one and the same object, so this suits only operations that leave their input unchanged.
 */
const repeatItem = <Item>(count: number, item: Item): Item[] => Array(count).fill(item);

// Contacts appear twice because the limit depends on the watch: 20 on the first and 30 on the
// second.
it.each<[string, WatchInfo, number, (devices: Devices, count: number) => Promise<unknown>]>([
  [
    'contacts',
    firstWatchInfo,
    20,
    (devices, count) =>
      devices.setContacts('', repeatItem(count, { contactName: 'Ann', contactNumber: '1' })),
  ],
  [
    'contacts',
    secondWatchInfo,
    30,
    (devices, count) =>
      devices.setContacts('', repeatItem(count, { contactName: 'Ann', contactNumber: '1' })),
  ],
  [
    'world clocks',
    secondWatchInfo,
    20,
    (devices, count) => devices.setWorldClock('', repeatItem(count, '16')),
  ],
  [
    'quick replies',
    secondWatchInfo,
    10,
    (devices, count) => devices.setQuickReply('', repeatItem(count, { id: 0, replyMsg: 'Yes' })),
  ],
])('accepts %s only up to the limit of the watch (%o)', async (_name, watchInfo, maxCount, write) => {
  // The exact maximum has to succeed, as a rejection here would fail the test. One more item must
  // be refused with code 3, so a limit that is off by one in either direction is noticed.
  const devices = (await startConnectedPhone('android', watchInfo)).modules.RNIotDevicesManager;
  await write(devices, maxCount);
  await expect(write(devices, maxCount + 1)).rejects.toMatchObject({ code: '3' });
});

// Berlin moves from UTC+1 to UTC+2 at 01:00 UTC on 29 March 2026. An alarm at 07:00 is then due at
// 05:00 UTC, but a watch still on the old offset reaches 07:00 only at 06:00 UTC.
it.each([
  ['rings an alarm in time if the phone has sent the new time', true, '2026-03-29T05:00:00Z'],
  ['rings an alarm an hour late if the phone has not sent the new time', false, '2026-03-29T06:00:00Z'],
])('after the clocks have changed, %s', async (_, isTimeSent, expectedTime) => {
  setTimeZone('Europe/Berlin');
  // This is 23:00 in Berlin on the evening before the change, so the watch is bound and the alarm
  // set under winter time.
  jest.setSystemTime(new Date('2026-03-28T22:00:00Z'));
  const { modules, simulation } = await startConnectedPhone('android');
  const devices = modules.RNIotDevicesManager;
  const watch = simulation.connections.getConnectedWatch();
  const alarm = { time: '07:00', id: '00', switcher: true, repeatPriod: '', reserved: 'FF', label: 'Run' };
  await devices.setAlarmClock('', [alarm]);
  // Moves the clock, lets the watch check its reminders, and returns the text of the notice it
  // shows, or undefined if there is none.
  const getNoticeAt = (time: number) => {
    jest.setSystemTime(time);
    watch.showDueReminders();
    return watch.state.value.notice?.text;
  };
  // One minute after the change. Sending the time any earlier would still give the watch the
  // winter offset.
  jest.setSystemTime(new Date('2026-03-29T01:01:00Z'));
  if (isTimeSent) await devices.sendCurrentTime('', false);
  const expectedTimeMs = new Date(expectedTime).getTime();
  // The array is evaluated from left to right, so the check one millisecond early runs first.
  // Together the two values prove that the alarm rings at this moment and not before.
  expect([getNoticeAt(expectedTimeMs - 1), getNoticeAt(expectedTimeMs)]).toEqual([undefined, 'Run']);
});

// A failure set with a reason gives the code for that reason, here 1, and one without a reason
// gives 10. Clearing must restore normal answers.
it('makes operations of the phone and the watch fail as set on the panel', async () => {
  const { modules, actions } = await startConnectedPhone('android');
  actions.setOperationFailure('getAlarmClock', 'call in progress');
  await expect(modules.RNIotDevicesManager.getAlarmClock('')).rejects.toMatchObject({ code: '1' });
  actions.setOperationFailure('getVersion');
  await expect(modules.RNIotAppManager.getVersion()).rejects.toMatchObject({ code: '10' });
  actions.clearOperationFailures();
  expect(await modules.RNIotAppManager.getVersion()).toMatch(/^\d/);
});

it('reports on iOS which apps are selected, and whether the phone forwards notifications', async () => {
  const phone = await startConnectedPhone('ios');
  const devices = phone.modules.RNIotDevicesManager;
  expect(await devices.isNotificationOpenning('')).toMatchObject({ main: 1 });

  // The text has 256 digits and is read from the right: the 1 has eight zeros after it, so it
  // selects index 8. Counting from the left would give 247.
  await devices.setMsgSwitch('', `${'0'.repeat(247)}100000000`, true);
  const switchState = phone.events.at(-1)?.payload as { category: string; single: number[] };
  expect(switchState.category).toBe('ConfirmNotifySwitch');
  expect(switchState.single.indexOf(1)).toBe(8);

  // Withdrawing access changes `main` from 1 to 2 but must leave the selection of apps as it was.
  setNotificationAccess(phone.simulation, false);
  expect(await devices.isNotificationOpenning('')).toMatchObject({ main: 2, single: switchState.single });
});

// The phone is created without binding a watch, so each request must fail with code 10, whether or
// not it names a watch.
it('rejects all requests to a watch that is not connected', async () => {
  const devices = createTestPhone('android').modules.RNIotDevicesManager;
  const { mac } = firstWatchInfo;
  const requests = [
    devices.getFirmwareVersion(mac),
    devices.getSnNumber(mac),
    devices.getParamSetting('callSwitch'),
    devices.getHealtKeepMonitor(mac),
    devices.getAlarmClock(mac),
    devices.getQuickCardList(mac),
    devices.getCurrentVitalityScore(mac),
    devices.commandDialsOrder(mac, '0', ''),
    devices.paramsNegotiate('', mac),
    devices.checkSportLinkage('02', '02', mac),
  ];
  for (const request of requests) await expect(request).rejects.toMatchObject({ code: '10' });
});

it('encrypts personal values, and decrypts only encrypted text', async () => {
  const { aesEncrypt, aesDecrypt } = createTestPhone('android').modules.RNIotAppManager;
  const cipherText = await aesEncrypt('sam@example.com');
  expect(cipherText).not.toContain('sam');
  // Decrypted text can still carry zero characters as padding, which are removed before the
  // comparison.
  expect((await aesDecrypt(cipherText)).replaceAll('\0', '')).toBe('sam@example.com');
  await expect(aesDecrypt('sam@example.com')).rejects.toMatchObject({ code: '10' });
});

it('fetches the logs of three days from the watch, and deletes old ones', async () => {
  const { modules, files } = await startConnectedPhone('ios');
  await files.write('/documents/watchLogPath/2026-02-01.log', 'old');
  // The promise is awaited only after the clock has advanced. Awaiting it straight away could
  // hang, since fake timers don't run by themselves.
  const logPromise = modules.RNIotDevicesManager.requestLogUpload(secondWatchInfo.mac);
  await jest.advanceTimersByTimeAsync(1000);
  await logPromise;
  // Today and the two days before it remain, while the file from February is gone.
  expect(await files.list('/documents/watchLogPath')).toEqual([
    '2026-03-08.log',
    '2026-03-09.log',
    '2026-03-10.log',
  ]);
});

it('returns the same encrypted Strava code that the authorization returned', async () => {
  const { stravaAuth, getStravaCode, aesDecrypt, deleteStravaCode } =
    createTestPhone('android').modules.RNIotAppManager;
  expect(await stravaAuth()).toBe(await getStravaCode());
  await deleteStravaCode();
  // After deletion the module returns the encrypted word "null" rather than the value null. The
  // fallback only satisfies the type.
  const emptyCode = (await getStravaCode()) ?? '';
  expect((await aesDecrypt(emptyCode)).replaceAll('\0', '')).toBe('null');
});

it('returns "-1" if there is no network time', async () => {
  const phone = createTestPhone('android');
  // Only the first call fails, so the second shows that the error is not remembered and that the
  // time comes from the fake clock.
  phone.cloud.getNetworkTime.mockRejectedValueOnce(new Error('offline'));
  expect(await phone.modules.RNIotAppManager.getNTPTimeStamp()).toBe('-1');
  expect(await phone.modules.RNIotAppManager.getNTPTimeStamp()).toBe(String(Date.now()));
});

// Lists the status after each denial in turn: iOS blocks after the first, Android after the
// second.
it.each([
  ['ios', ['blocked']],
  ['android', ['denied', 'blocked']],
] as const)('stops asking for a permission on %s after too many denials', async (os, statuses) => {
  const { services, simulation, modules } = createTestPhone(os);
  const { requestPermissions, checkPermissions } = createSystemServices(services);
  simulation.phoneState.update({ isWilling: false });
  // The loop variable carries the permission's name so that the shorthand `{ CAMERA }` forms the
  // expected result.
  for (const CAMERA of statuses) expect(await requestPermissions(['CAMERA'])).toEqual({ CAMERA });
  simulation.phoneState.update({ isWilling: true });
  await modules.RNIotAppManager.goSettingPermission();
  expect(simulation.environment.showSystemScreen).toHaveBeenCalledTimes(1);
  // Opening the settings doesn't wait for the user. After this time the screen is closed again,
  // which shows as a call with undefined, and the permission has been granted.
  await jest.advanceTimersByTimeAsync(2000);
  expect(simulation.environment.showSystemScreen).toHaveBeenLastCalledWith(undefined, expect.anything());
  expect(await checkPermissions(['CAMERA'])).toEqual({ CAMERA: 'granted' });
});

it('reports once that the phone is back online', async () => {
  const { services, cloud } = createTestPhone('android');
  const onBackOnline = jest.fn();
  createSystemServices(services).onBackOnline(onBackOnline);
  // The queued answers are online, offline, offline; after that the mock's standing answer
  // applies. Only the step from offline to online may call the listener.
  cloud.isReachable.mockResolvedValueOnce(true).mockResolvedValueOnce(false).mockResolvedValueOnce(false);
  await jest.advanceTimersByTimeAsync(3000);
  expect(onBackOnline).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(3000);
  expect(onBackOnline).toHaveBeenCalledTimes(1);
});

it('emits an event at each new minute, so that clocks on the screen are updated', async () => {
  const { modules, events } = createTestPhone('android');
  await modules.RNIotAppManager.getTimeChangeListener();
  // Three minutes pass, so exactly three events are due, although the clock is checked far more
  // often.
  await jest.advanceTimersByTimeAsync(180_000);
  expect(events).toEqual(Array(3).fill({ name: 'TimeChangeEvent', payload: { value: 'isChange' } }));
});

it('writes the log to a daily file, and deletes files that are older than a week', async () => {
  const phone = createTestPhone('android');
  // On 10 March these files are eight and six days old, so only the first is past the limit of a
  // week.
  for (const day of ['2026-03-02', '2026-03-04']) await phone.files.write(`/shared/watchband/${day}.log`, '');
  phone.modules.RNIotAppManager.reactLog('HomeScreen', 'hello');
  await jest.advanceTimersByTimeAsync(3000);
  expect(await phone.files.readText('/shared/watchband/2026-03-10.log')).toMatch(/ HomeScreen: hello\n$/);
  expect(await phone.files.list('/shared/watchband')).toEqual(['2026-03-04.log', '2026-03-10.log']);
});

it.each([
  ['/', []],
  ['/?log=1', [['HomeScreen: hello']]],
])('shows the log in the console only if the URL asks for it: %s', async (url, expectedLines) => {
  // Drops earlier calls and keeps the output out of the test report.
  const consoleSpy = jest.spyOn(console, 'log').mockReset().mockImplementation();
  history.replaceState(null, '', url);
  createTestPhone('android').services.appLog.addLine('HomeScreen', 'hello');
  // The URL is restored before the assertion, so a failure can't pass it on to later tests.
  history.replaceState(null, '', '/');
  expect(consoleSpy.mock.calls).toEqual(expectedLines);
});
