import { createTestNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { HealthMonitorType } from '../../device/enumerations';
import { Iot } from '../../platform/native/Iot';
import { setToastHandler } from '../../platform/showToast';
import { SedentaryReminderScreen } from '../../settings/notify/SedentaryReminderScreen';
import { ContinuousMonitorScreen, MONITORS } from './ContinuousMonitorScreen';
import { HealthKeepMonitorScreen } from './HealthKeepMonitorScreen';
import { BLOOD_OXYGEN_ALERTS, HEART_RATE_ALERTS, parseThresholds } from './thresholds';

const watch = Iot.devicesManager;
const waitForUpdates = () => jest.advanceTimersByTimeAsync(1000);
const onToast = jest.fn();

beforeEach(() => {
  jest.useFakeTimers();
  TouchFilter.timeMap.clear();
  setToastHandler(onToast);
  onToast.mockClear();
  jest.spyOn(watch, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(watch, 'isDeviceConnecting').mockResolvedValue(true);
  jest.spyOn(watch, 'getHealtKeepMonitor').mockResolvedValue('2D78A555');
  jest.spyOn(watch, 'setHealtKeepMonitor').mockResolvedValue(undefined);
  jest.spyOn(watch, 'healthFunction').mockResolvedValue(undefined);
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

const watchThresholds = {
  staticHeartRateLow: 45,
  staticHeartRateHigh: 120,
  sportHeartRateHigh: 165,
  staticBloodOxyLow: 85,
};

it('parses the thresholds from Android and iOS, and rejects anything else', () => {
  expect(parseThresholds('2d78A555')).toEqual(watchThresholds);
  expect(parseThresholds(watchThresholds)).toEqual(watchThresholds);
  expect(() => parseThresholds('2D78')).toThrow();
  expect(() => parseThresholds({} as never)).toThrow();
});

const openScreen = (monitor: (typeof MONITORS)[keyof typeof MONITORS], params: object = {}) => {
  const navigation = createTestNavigation({ mac: 'aa', isOpen: true, ...params });
  const screen = new ContinuousMonitorScreen(navigation as never, monitor);
  screen.onMount();
  return screen;
};

describe('an alert', () => {
  const [lowOxygenAlert] = BLOOD_OXYGEN_ALERTS as [(typeof BLOOD_OXYGEN_ALERTS)[number]];
  const [highHeartRateAlert] = HEART_RATE_ALERTS as [(typeof HEART_RATE_ALERTS)[number]];

  it.each([
    ['set to another value', lowOxygenAlert, 90, { ...watchThresholds, staticBloodOxyLow: 90 }],
    [
      'switched off (for low values)',
      lowOxygenAlert,
      undefined,
      { ...watchThresholds, staticBloodOxyLow: 0 },
    ],
    [
      'switched off (for high values)',
      highHeartRateAlert,
      undefined,
      { ...watchThresholds, staticHeartRateHigh: 255 },
    ],
  ])('that is %s does not change the other alerts', async (_, alert, value, expectedThresholds) => {
    // The user selects a value before the watch has responded.
    const screen = openScreen(MONITORS.bloodOxygen);
    screen._onChangeValue(alert, value);
    expect(screen.state.pendingThresholds).toEqual({ [alert.field]: value ?? alert.offValue });
    await waitForUpdates();
    expect(screen.state).toMatchObject({ thresholds: expectedThresholds, pendingThresholds: {} });
    expect(jest.mocked(watch.setHealtKeepMonitor).mock.calls).toEqual([['aa', expectedThresholds]]);
  });

  it('is not saved if the current values could not be read', async () => {
    jest.mocked(watch.getHealtKeepMonitor).mockRejectedValue(new Error('busy'));
    const screen = openScreen(MONITORS.heartRate);
    await waitForUpdates();
    expect(onToast).toHaveBeenCalledTimes(1);
    screen._onChangeValue(highHeartRateAlert, 130);
    await waitForUpdates();
    expect(watch.setHealtKeepMonitor).not.toHaveBeenCalled();
    expect(onToast).toHaveBeenCalledTimes(2);
    expect([screen.state.thresholds, screen.state.pendingThresholds]).toEqual([undefined, {}]);
  });
});

it('reads and writes the setting on the connected watch if the screen was opened without a MAC address', async () => {
  jest.spyOn(watch, 'getParamSetting').mockResolvedValue(['01', '01']);
  const screen = openScreen(MONITORS.heartRate, { mac: undefined });
  screen._onToggleChange(false);
  await waitForUpdates();
  expect(watch.getHealtKeepMonitor).toHaveBeenCalledWith('');
  expect(watch.healthFunction).toHaveBeenCalledWith('', 'heartRateDetect', false, '');
});

it('reads from the watch whether the measurement is on if the previous screen did not know it', async () => {
  jest.spyOn(watch, 'getParamSetting').mockResolvedValue(['01', '01']);
  const screen = openScreen(MONITORS.heartRate, { isOpen: undefined });
  await waitForUpdates();
  expect(screen.state).toMatchObject({ isOpen: true, thresholds: watchThresholds });
});

it.each([
  ['a measurement', () => openScreen(MONITORS.stress, { isOpen: undefined })],
  [
    'a reminder',
    () => {
      const navigation = createTestNavigation({ mac: 'aa', type: 'waterRemind', toggle: false });
      new SedentaryReminderScreen(navigation as never).onMount();
    },
  ],
])('shows an error if the watch does not return the setting of %s', async (_, open) => {
  jest.spyOn(watch, 'getParamSetting').mockRejectedValue(new Error('busy'));
  open();
  await waitForUpdates();
  expect(onToast.mock.calls).toEqual([['Syncing failed']]);
});

it('reports a rejected change to the previous screen, even if the screen is closed', async () => {
  jest.mocked(watch.healthFunction).mockRejectedValue(new Error('no'));
  const detectionCallback = jest.fn();
  const screen = openScreen(MONITORS.stress, { detectionCallback });
  screen._onToggleChange(false);
  expect(screen.state.isOpen).toBe(false);
  screen.onUnmount();
  await waitForUpdates();
  expect(detectionCallback.mock.calls.map(([isOpen]) => isOpen)).toEqual([false, false, true]);
});

it.each([
  ['all responses', [['01', '01'], ['02', '00'], ['04', '01'], ['01', '60', '0'], ['00']], [0, 2, 3]],
  [
    'a response to another request',
    [
      ['01', '01'],
      ['03', '01'],
      ['04', '01'],
    ],
    [0],
  ],
])('shows which settings are on after %s', async (_, responses, expectedTypes) => {
  const getParamSetting = jest.spyOn(watch, 'getParamSetting');
  const reactLog = jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  for (const response of responses) getParamSetting.mockResolvedValueOnce(response);
  const navigation = createTestNavigation({ mac: 'aa', pid: '1' });
  const overviewScreen = new HealthKeepMonitorScreen(navigation as never);
  overviewScreen.onMount();
  await waitForUpdates();
  expect(reactLog.mock.calls[0]).toEqual([
    'HealthKeepMonitorScreen',
    'response for heartRateDetect: 01,01, on: true',
  ]);
  const { isOpen } = overviewScreen.state;
  expect(Object.values(HealthMonitorType).filter((type) => isOpen[type])).toEqual(expectedTypes);
  overviewScreen.openSettingScreen(HealthMonitorType.waterRemind);
  expect(navigation.navigate.mock.lastCall).toEqual([
    'sedentaryScreen',
    expect.objectContaining({ toggle: expectedTypes.includes(3), noonBreakValue: false }),
  ]);
});

it.each<[string, () => Promise<string[]>]>([
  ['fails', () => Promise.reject(new Error('busy'))],
  ['never returns', () => new Promise(() => {})],
  ['returns nothing', async () => null as never],
])('leaves the row of a setting empty if reading it %s, and reads the next ones', async (_, readSetting) => {
  const responses: Record<string, string[]> = {
    oxygenDetect: ['02', '01'],
    pressureDetect: ['04', '00'],
    sedentary: ['01', '60', '0'],
  };
  jest
    .spyOn(watch, 'getParamSetting')
    .mockImplementation(async (key) => responses[key] ?? (await readSetting()));
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  const navigation = createTestNavigation({ mac: 'aa', pid: '1' });
  const overviewScreen = new HealthKeepMonitorScreen(navigation as never);
  overviewScreen.onMount();
  // Two settings can't be read. Each one may take 15 seconds.
  await jest.advanceTimersByTimeAsync(31_000);
  expect(overviewScreen.state.isOpen).toEqual({
    [HealthMonitorType.bloodOxygen]: true,
    [HealthMonitorType.preessureDetection]: false,
    [HealthMonitorType.sedentaryRemind]: true,
  });
  overviewScreen.openSettingScreen(HealthMonitorType.heartRate);
  expect(navigation.navigate.mock.lastCall?.[1]).toMatchObject({ isOpen: undefined });
});
