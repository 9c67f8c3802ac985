import { WATCH_MODELS, type WatchModel } from '../watch/models';
import { grantNotificationAccess } from './pairing';
import { simulatedSystem } from './system';
import { bind, startPhone, type TestPhone } from './testing';

const [first, second] = WATCH_MODELS as [WatchModel, WatchModel];
type Devices = TestPhone['modules']['RNIotDevicesManager'];

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9, 30) });
});
afterEach(() => {
  jest.useRealTimers();
});

const connected = async (kind: 'android' | 'ios', model = second) => {
  const phone = startPhone(kind);
  await bind(phone, model);
  phone.events.length = 0;
  return phone;
};

const PAUSE = { startTime: '43200', endTime: '50400' };
const THRESHOLDS = {
  staticHeartRateHigh: 120,
  staticHeartRateLow: 45,
  sportHeartRateHigh: 165,
  staticBloodOxyLow: 85,
};

const settings: [
  string,
  (devices: Devices) => Promise<unknown>,
  (devices: Devices) => Promise<unknown>,
  unknown,
  unknown,
][] = [
  [
    'a measurement with its echo',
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
    (devices) => devices.sendSedenWaterReminder('', 'waterRemind', true, '90', PAUSE),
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
    'card pages with an empty place',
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

describe.each(['android', 'ios'] as const)('a watch on %s', (kind) => {
  it.each(settings)('keeps %s', async (_name, write, read, android, ios) => {
    const devices = (await connected(kind)).modules.RNIotDevicesManager;
    await write(devices);
    expect(await read(devices)).toEqual(kind === 'android' ? android : ios);
  });
});

const many = <Item>(count: number, item: Item): Item[] => Array(count).fill(item);

it.each<[string, WatchModel, number, (devices: Devices, count: number) => Promise<unknown>]>([
  [
    'contacts',
    first,
    20,
    (devices, count) => devices.setContacts('', many(count, { contactName: 'Ann', contactNumber: '1' })),
  ],
  [
    'contacts',
    second,
    30,
    (devices, count) => devices.setContacts('', many(count, { contactName: 'Ann', contactNumber: '1' })),
  ],
  ['world clocks', second, 20, (devices, count) => devices.setWorldClock('', many(count, '16'))],
  [
    'quick replies',
    second,
    10,
    (devices, count) => devices.setQuickReply('', many(count, { id: 0, replyMsg: 'Yes' })),
  ],
])('has room for so many %s (%o)', async (_name, model, room, write) => {
  const devices = (await connected('android', model)).modules.RNIotDevicesManager;
  await write(devices, room);
  await expect(write(devices, room + 1)).rejects.toMatchObject({ code: '3' });
});

it('fails as the panel says, the phone as well as the watch', async () => {
  const { modules, happenings } = await connected('android');
  happenings.fail('getAlarmClock', 'for a call');
  await expect(modules.RNIotDevicesManager.getAlarmClock('')).rejects.toMatchObject({ code: '1' });
  happenings.fail('getVersion');
  await expect(modules.RNIotAppManager.getVersion()).rejects.toMatchObject({ code: '10' });
  happenings.endFailures();
  expect(await modules.RNIotAppManager.getVersion()).toMatch(/^\d/);
});

it('forwards notices on iOS while the phone hands them on, from the sources that were picked', async () => {
  const phone = await connected('ios');
  const devices = phone.modules.RNIotDevicesManager;
  expect(await devices.isNotificationOpenning('')).toMatchObject({ main: 1 });

  await devices.setMsgSwitch('', `${'0'.repeat(247)}100000000`, true);
  const picked = phone.events.at(-1)?.payload as { category: string; single: number[] };
  expect(picked.category).toBe('ConfirmNotifySwitch');
  expect(picked.single.indexOf(1)).toBe(8);

  grantNotificationAccess(phone.simulation, false);
  expect(await devices.isNotificationOpenning('')).toMatchObject({ main: 2, single: picked.single });
});

it('makes no answers up for a watch that is not connected', async () => {
  const devices = startPhone('android').modules.RNIotDevicesManager;
  const { mac } = first;
  const questions = [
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
  for (const question of questions) await expect(question).rejects.toMatchObject({ code: '10' });
});

it('enciphers personal values so that only a cipher text can be read back', async () => {
  const { aesEncrypt, aesDecrypt } = startPhone('android').modules.RNIotAppManager;
  const cipherText = await aesEncrypt('sam@example.com');
  expect(cipherText).not.toContain('sam');
  expect((await aesDecrypt(cipherText)).replaceAll('\0', '')).toBe('sam@example.com');
  await expect(aesDecrypt('sam@example.com')).rejects.toMatchObject({ code: '10' });
});

it('fetches the logs of some days from the watch, and forgets old ones', async () => {
  const { modules, files } = await connected('ios');
  await files.write('/documents/watchLogPath/2026-02-01.log', 'old');
  const fetched = modules.RNIotDevicesManager.requestLogUpload(second.mac);
  await jest.advanceTimersByTimeAsync(1000);
  await fetched;
  expect(await files.list('/documents/watchLogPath')).toEqual([
    '2026-03-08.log',
    '2026-03-09.log',
    '2026-03-10.log',
  ]);
});

it('keeps the Strava code in the form in which it gives it', async () => {
  const { stravaAuth, getStravaCode, aesDecrypt, deleteStravaCode } =
    startPhone('android').modules.RNIotAppManager;
  expect(await stravaAuth()).toBe(await getStravaCode());
  await deleteStravaCode();
  const none = (await getStravaCode()) ?? '';
  expect((await aesDecrypt(none)).replaceAll('\0', '')).toBe('null');
});

it('says "-1" when there is no network time', async () => {
  const phone = startPhone('android');
  phone.cloud.networkTime.mockRejectedValueOnce(new Error('offline'));
  expect(await phone.modules.RNIotAppManager.getNTPTimeStamp()).toBe('-1');
  expect(await phone.modules.RNIotAppManager.getNTPTimeStamp()).toBe(String(Date.now()));
});

it.each([
  ['ios', ['blocked']],
  ['android', ['denied', 'blocked']],
] as const)('asks a person on %s only so often for a permission', async (kind, answers) => {
  const { services, simulation, modules } = startPhone(kind);
  const { requestPermissions, checkPermissions } = simulatedSystem(services);
  simulation.phone.change({ isWilling: false });
  for (const CAMERA of answers) expect(await requestPermissions(['CAMERA'])).toEqual({ CAMERA });
  simulation.phone.change({ isWilling: true });
  await modules.RNIotAppManager.goSettingPermission();
  expect(simulation.around.showInsteadOfApp).toHaveBeenCalledTimes(1);
  await jest.advanceTimersByTimeAsync(2000);
  expect(simulation.around.showInsteadOfApp).toHaveBeenLastCalledWith(undefined, expect.anything());
  expect(await checkPermissions(['CAMERA'])).toEqual({ CAMERA: 'granted' });
});

it('tells of the return of its cloud, once', async () => {
  const { services, cloud } = startPhone('android');
  const onReturn = jest.fn();
  simulatedSystem(services).onBackOnline(onReturn);
  cloud.isReachable.mockResolvedValueOnce(true).mockResolvedValueOnce(false).mockResolvedValueOnce(false);
  await jest.advanceTimersByTimeAsync(3000);
  expect(onReturn).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(3000);
  expect(onReturn).toHaveBeenCalledTimes(1);
});

it('tells of every new minute, by which clocks on the screen go on', async () => {
  const { modules, events } = startPhone('android');
  await modules.RNIotAppManager.getTimeChangeListener();
  await jest.advanceTimersByTimeAsync(180_000);
  expect(events).toEqual(Array(3).fill({ name: 'TimeChangeEvent', payload: { value: 'isChange' } }));
});

it('writes the log lines to the file that a user may send, and keeps those of a week', async () => {
  const phone = startPhone('android');
  for (const day of ['2026-03-02', '2026-03-04']) await phone.files.write(`/shared/watchband/${day}.log`, '');
  phone.modules.RNIotAppManager.reactLog('HomeScreen', 'hello');
  await jest.advanceTimersByTimeAsync(3000);
  expect(await phone.files.readText('/shared/watchband/2026-03-10.log')).toMatch(/ HomeScreen: hello\n$/);
  expect(await phone.files.list('/shared/watchband')).toEqual(['2026-03-04.log', '2026-03-10.log']);
});
