import { createTestNavigation } from '../../../app/navigation/testing';
import { onToast } from '../../../app/widgets/testing';
import { WatchAppearanceType } from '../../../device/enumerations';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { createRowContext, openSetting } from '../settingRow';
import { getAdditionalSettingRows } from './additionalSettingRows';
import { FindDeviceScreen } from './FindDeviceScreen';

const { devicesManager } = Iot;
const showToast = jest.fn();
const waitForUpdates = () => new Promise((resolve) => setTimeout(resolve, 5));

const { square1, square2 } = WatchAppearanceType;
const loginInfo = { userVO: { userId: 7 } } as Parameters<typeof createRowContext>[2];

beforeEach(() => {
  showToast.mockReset();
  onToast(showToast);
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
});
afterEach(() => jest.restoreAllMocks());

it.each([
  ['the first watch model rings immediately', square1, 'find_device', 'findDevice', '1', []],
  [
    'the second watch model has a screen for ringing',
    square2,
    'find_device',
    'findDevice',
    '1',
    ['findDeviceScreen'],
  ],
  ['an unknown value is not shown as "off"', square2, 'brightScreen', 'getParamSetting', '["07"]', []],
  ['a setting without a value is off', square2, 'brightScreen', 'getParamSetting', 'null', ['brightScreen']],
  [
    'workout detection is off for every value except "on"',
    square2,
    'workout_detect',
    'queryWorkoutDetect',
    '["07"]',
    ['workoutDetectScreen'],
  ],
] as const)(
  'handles a tap on a row under "More": %s',
  async (_, pid, type, operation, response, expectedRoutes) => {
    jest.spyOn(devicesManager, operation).mockResolvedValue(response as never);
    const navigation = createTestNavigation();
    const row = getAdditionalSettingRows(pid).find((settingRow) => settingRow.type === type);
    if (row) await openSetting(row, createRowContext(navigation, { mac: 'aa11', pid }, loginInfo));
    expect(navigation.navigate.mock.calls.map(([route]) => route)).toEqual(expectedRoutes);
  },
);

it('opens only the row that was tapped last', async () => {
  jest.spyOn(devicesManager, 'getParamSetting').mockImplementation(async () => {
    await waitForUpdates();
    return '["01"]';
  });
  const navigation = createTestNavigation();
  const tapRow = (type: string) => {
    const row = getAdditionalSettingRows(square2).find((settingRow) => settingRow.type === type);
    return row && openSetting(row, createRowContext(navigation, { mac: 'aa11', pid: square2 }, loginInfo));
  };
  await Promise.all([tapRow('brightScreen'), tapRow('find_device')]);
  expect(navigation.navigate.mock.calls.map(([route]) => route)).toEqual(['findDeviceScreen']);
});

describe('with a watch that takes 14 s for each response', () => {
  const navigation = createTestNavigation();
  const respondSlowly = <Response>(response: Response) =>
    new Promise<Response>((resolve) => setTimeout(resolve, 14_000, response));
  const tapRow = () => {
    const row = getAdditionalSettingRows(square2).find(({ type }) => type === 'brightScreen');
    if (row) void openSetting(row, createRowContext(navigation, { mac: 'aa11', pid: square2 }, loginInfo));
  };

  beforeEach(() => {
    jest.useFakeTimers();
    navigation.navigate.mockClear();
    jest.mocked(devicesManager.isDeviceConnect).mockImplementation(() => respondSlowly(true));
    jest.spyOn(devicesManager, 'getParamSetting').mockImplementation(() => respondSlowly('["01"]'));
  });
  afterEach(() => jest.useRealTimers());

  it('opens a row once, even if it is tapped repeatedly', async () => {
    for (let tapCount = 0; tapCount < 10; tapCount++) {
      tapRow();
      await jest.advanceTimersByTimeAsync(1000);
    }
    await jest.advanceTimersByTimeAsync(18_000);
    expect(navigation.navigate.mock.calls.map(([route]) => route)).toEqual(['brightScreen']);
  });

  it.each(['opens', 'shows'])(
    '%s nothing after the user has moved on to another screen',
    async (reaction) => {
      if (reaction === 'shows')
        jest.mocked(devicesManager.getParamSetting).mockReturnValue(new Promise(() => {}));
      tapRow();
      await jest.advanceTimersByTimeAsync(20_000);
      navigation.emit('didBlur');
      await jest.advanceTimersByTimeAsync(20_000);
      expect([navigation.navigate.mock.calls, showToast.mock.calls]).toEqual([[], []]);
    },
  );
});

it('stops the ringing when the screen closes, even if it has not started yet', async () => {
  jest.spyOn(devicesManager, 'findDevice').mockResolvedValue(1);
  const stopSpy = jest.spyOn(devicesManager, 'stopFindDevice').mockResolvedValue(1);
  for (const waitForWatch of [waitForUpdates, async () => {}]) {
    const screen = new FindDeviceScreen('aa11');
    screen.onMount();
    screen.toggleRinging();
    await waitForWatch();
    screen.onUnmount();
    await waitForUpdates();
  }
  expect(stopSpy).toHaveBeenCalledTimes(2);
});

it.each([
  ['findDevice', []],
  ['stopFindDevice', [[Strings('device_gallery_error')]]],
] as const)(
  'after closing, shows an error only if the watch may still be ringing: no response to %s',
  async (operation, expectedToasts) => {
    jest.useFakeTimers();
    jest.spyOn(devicesManager, 'findDevice').mockResolvedValue(1);
    jest.spyOn(devicesManager, operation).mockReturnValue(new Promise(() => {}));
    const screen = new FindDeviceScreen('aa11');
    screen.onMount();
    screen.toggleRinging();
    await jest.advanceTimersByTimeAsync(1000);
    showToast.mockReset();
    screen.onUnmount();
    await jest.advanceTimersByTimeAsync(20_000);
    jest.useRealTimers();
    expect(showToast.mock.calls).toEqual(expectedToasts);
  },
);
