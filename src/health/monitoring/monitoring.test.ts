import { createTestNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { HealthMonitorType } from '../../device/enumerations';
import { Iot } from '../../platform/native/Iot';
import { setToastHandler } from '../../platform/showToast';
import { HealthKeepMonitorScreen } from './HealthKeepMonitorScreen';
import { KeepMonitorScreen, MONITORS } from './KeepMonitorScreen';
import { BLOOD_OXYGEN_ALERTS, HEART_RATE_ALERTS, readThresholds } from './thresholds';

const watch = Iot.devicesManager;
const settle = () => jest.advanceTimersByTimeAsync(1000);
const told = jest.fn();

beforeEach(() => {
  jest.useFakeTimers();
  TouchFilter.timeMap.clear();
  setToastHandler(told);
  told.mockClear();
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

const onWatch = {
  staticHeartRateLow: 45,
  staticHeartRateHigh: 120,
  sportHeartRateHigh: 165,
  staticBloodOxyLow: 85,
};

it('reads the thresholds of both kinds of phone, and takes nothing else for them', () => {
  expect(readThresholds('2d78A555')).toEqual(onWatch);
  expect(readThresholds(onWatch)).toEqual(onWatch);
  expect(() => readThresholds('2D78')).toThrow();
  expect(() => readThresholds({} as never)).toThrow();
});

const open = (monitor: (typeof MONITORS)[keyof typeof MONITORS], params: object = {}) => {
  const navigation = createTestNavigation({ mac: 'aa', isOpen: true, ...params });
  const screen = new KeepMonitorScreen(navigation as never, monitor);
  screen.onMount();
  return screen;
};

describe('an alert', () => {
  const [low] = BLOOD_OXYGEN_ALERTS as [(typeof BLOOD_OXYGEN_ALERTS)[number]];
  const [high] = HEART_RATE_ALERTS as [(typeof HEART_RATE_ALERTS)[number]];

  it.each([
    ['chosen', low, 90, { ...onWatch, staticBloodOxyLow: 90 }],
    ['switched off', low, undefined, { ...onWatch, staticBloodOxyLow: 0 }],
    ['switched off above a value', high, undefined, { ...onWatch, staticHeartRateHigh: 255 }],
  ])('that is %s leaves the others as the watch has them', async (_, alert, value, written) => {
    // The choice comes before the watch has answered.
    const screen = open(MONITORS.bloodOxygen);
    screen._onChangeValue(alert, value);
    expect(screen.state.choices).toEqual({ [alert.field]: value ?? alert.off });
    await settle();
    expect(screen.state).toMatchObject({ thresholds: written, choices: {} });
    expect(jest.mocked(watch.setHealtKeepMonitor).mock.calls).toEqual([['aa', written]]);
  });

  it('is not written over values that nobody has read', async () => {
    jest.mocked(watch.getHealtKeepMonitor).mockRejectedValue(new Error('busy'));
    const screen = open(MONITORS.heartRate);
    await settle();
    expect(told).toHaveBeenCalledTimes(1);
    screen._onChangeValue(high, 130);
    await settle();
    expect(watch.setHealtKeepMonitor).not.toHaveBeenCalled();
    expect(told).toHaveBeenCalledTimes(2);
    expect([screen.state.thresholds, screen.state.choices]).toEqual([undefined, {}]);
  });
});

it('asks and tells the connected watch when the page is opened without one', async () => {
  const screen = open(MONITORS.heartRate, { mac: undefined });
  screen._onToggleChange(false);
  await settle();
  expect(watch.getHealtKeepMonitor).toHaveBeenCalledWith('');
  expect(watch.healthFunction).toHaveBeenCalledWith('', 'heartRateDetect', false, '');
});

it('asks the watch whether it measures, when the page is opened before anybody knows', async () => {
  jest.spyOn(watch, 'getParamSetting').mockResolvedValue(['01', '01']);
  const screen = open(MONITORS.heartRate, { isOpen: undefined });
  await settle();
  expect(screen.state).toMatchObject({ isOpen: true, thresholds: onWatch });
});

it('tells who opened the page of a switch that the watch has refused, also after it was left', async () => {
  jest.mocked(watch.healthFunction).mockRejectedValue(new Error('no'));
  const detectionCallback = jest.fn();
  const screen = open(MONITORS.stress, { detectionCallback });
  screen._onToggleChange(false);
  expect(screen.state.isOpen).toBe(false);
  screen.onUnmount();
  await settle();
  expect(detectionCallback.mock.calls.map(([isOpen]) => isOpen)).toEqual([false, false, true]);
});

it.each([
  ['all answers', [['01', '01'], ['02', '00'], ['04', '01'], ['01', '60', '0'], ['00']], [0, 2, 3]],
  [
    'an answer to something else',
    [
      ['01', '01'],
      ['03', '01'],
      ['04', '01'],
    ],
    [0],
  ],
])('shows what is on after %s', async (_, answers, on) => {
  const read = jest.spyOn(watch, 'getParamSetting');
  const log = jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  for (const answer of answers) read.mockResolvedValueOnce(answer);
  const navigation = createTestNavigation({ mac: 'aa', pid: '1' });
  const overview = new HealthKeepMonitorScreen(navigation as never);
  overview.onMount();
  await settle();
  expect(log.mock.calls[0]).toEqual(['HealthKeepMonitorScreen', 'heartRateDetect answers 01,01: true']);
  const { isOpen } = overview.state;
  expect(Object.values(HealthMonitorType).filter((type) => isOpen[type])).toEqual(on);
  overview.openRow(HealthMonitorType.waterRemind);
  expect(navigation.navigate.mock.lastCall).toEqual([
    'sedentaryScreen',
    expect.objectContaining({ toggle: on.includes(3), noonBreakValue: false }),
  ]);
});
