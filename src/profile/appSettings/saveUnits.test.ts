/*
 * Checks how a tap on a unit or on the time format travels: to the cloud first, then to the
 * phone's cache and the open screen, and last to the watch. The cloud request and the watch
 * commands are mocks that record their calls, while the screens and `saveUnits` run for real. The
 * cache and the device presence are singletons that outlive a test, so `beforeEach` resets them
 * before a screen is rendered.
 */
import { getScreenText, getSelectedOptions, renderScreen, tap } from '../../app/navigation/screenTesting';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { LOGIN_INFO } from '../../device/testing';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { HourTimeUnit, LengthUnit, TempUnit, WeightUnit } from '../../platform/units';
import { SettingScreenView } from './SettingScreenView';
import { UnitsSettingScreenView } from './UnitsSettingScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');
const sendToCloud = mockRequest('_onHttpSaveUnit', () => {});

const { devicesManager, appManager } = Iot;
const { IN_MI, CM_KM } = LengthUnit;
const metricUnits = {
  lengthUnitType: CM_KM,
  weightUnitType: WeightUnit.Kg,
  tempUnitType: TempUnit.Celsius,
  hourTimeUnit: HourTimeUnit.HourTime24,
};

/** Commands that the watch gets, in order. */
let watchCommands: string[][];

beforeEach(async () => {
  jest.useFakeTimers();
  await DataCache.getInstance().whenLoaded;
  // Without this, units that one test has saved would still be selected in the next one, and a tap
  // on 'ft, mi' might change nothing.
  Object.assign(DataCache.getInstance().unitProps, metricUnits);
  ConnectDevicePresence.getInstance().userInfo = undefined;
  watchCommands = [];
  // The four commands write to one list, with the method name first, so that the tests can check
  // the order across methods. The mocks must return a promise, because `saveUnits` chains `catch`
  // to the unit commands.
  for (const name of ['setLengthUnit', 'setTemperatureUnit', 'setTimeFormat', 'setDailyTarget'] as const)
    jest.spyOn(devicesManager, name).mockImplementation(async (...args: string[]) => {
      watchCommands.push([name, ...args]);
    });
});

// In the last case, the response itself starts a new session. The session that `saveUnits` took
// before the request has then ended, so the phone and the watch must stay as they are, just as
// after a rejection.
it.each([
  [
    'accepts them',
    () => {},
    [
      ['setLengthUnit', '', '1'],
      ['setDailyTarget', '8000', '4.0', '400'],
    ],
    IN_MI,
    'ft, mi',
  ],
  ['rejects them', () => Promise.reject(new CloudFailure({ code: 500, message: '' })), [], CM_KM, 'cm, km'],
  ['responds after the logout', startUserSession, [], CM_KM, 'cm, km'],
])(
  'saves new units, and the distance goal in the new unit, only if the cloud accepts them during the session (here it %s)',
  async (_, respond, expectedCommands, expectedUnit, expectedOption) => {
    sendToCloud.mockImplementation(respond);
    jest.spyOn(devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
    // 6 km are about 3.7 miles, which are rounded up to the '4.0' of the first case. In
    // kilometres, the goal would be '6.0', so that command also proves that the phone had switched
    // to miles before the goal was sent.
    const [step, heat, distance] = await Promise.all(['8000', '400', '6'].map(appManager.aesEncrypt));
    ConnectDevicePresence.getInstance().userInfo = { exercisePlan: { step, heat, distance } };
    renderScreen(UnitsSettingScreenView);
    await tap('ft, mi');
    expect(sendToCloud.mock.lastCall?.[0]).toMatchObject({ unitLength: 1 });
    expect(watchCommands).toEqual(expectedCommands);
    expect(DataCache.getInstance().unitProps.lengthUnitType).toBe(expectedUnit);
    expect(getSelectedOptions()).toEqual([expectedOption, 'kg', 'Celsius']);
    expect(getScreenText()).not.toContain('(loading)');
  },
);

it('saves each unit in the cloud, on the phone and on the watch', async () => {
  renderScreen(UnitsSettingScreenView, { loginInfo: LOGIN_INFO });
  expect(getScreenText()).toBe(
    'Unit settings | Length | cm, km | ft, mi | Weight | kg | lb | Temperature | Celsius | Fahrenheit',
  );
  expect(getSelectedOptions()).toEqual(['cm, km', 'kg', 'Celsius']);
  await tap('ft, mi', 'lb', 'Fahrenheit');
  expect(getSelectedOptions()).toEqual(['ft, mi', 'lb', 'Fahrenheit']);
  await tap('kg');
  expect(getSelectedOptions()).toEqual(['ft, mi', 'kg', 'Fahrenheit']);
  // `toEqual` ignores undefined properties, so `{ unitLength: 1 }` only matches a request that
  // leaves the other two units undefined.
  const sentUnits = sendToCloud.mock.calls.map(([{ userId, unitLength, unitWeight, unitTemp }]) => [
    userId,
    { unitLength, unitWeight, unitTemp },
  ]);
  expect(sentUnits).toEqual([
    [7, { unitLength: 1 }],
    [7, { unitWeight: 1 }],
    [7, { unitTemp: 1 }],
    [7, { unitWeight: 0 }],
  ]);
  // The watch shows no weights.
  expect(watchCommands).toEqual([
    ['setLengthUnit', '', '1'],
    ['setTemperatureUnit', '', '1'],
  ]);
  expect(DataCache.getInstance().unitProps).toMatchObject({
    lengthUnitType: IN_MI,
    weightUnitType: WeightUnit.Kg,
    tempUnitType: TempUnit.Fehrenheit,
  });
});

it('changes the time format in the cloud, on the phone and on the watch, unless the cloud rejects it', async () => {
  renderScreen(SettingScreenView, { loginInfo: LOGIN_INFO });
  expect(getScreenText()).toContain('24-hour clock | on');
  await tap('24-hour clock');
  expect(getScreenText()).toContain('24-hour clock | off');
  expect(DataCache.getInstance().unitProps.hourTimeUnit).toBe(HourTimeUnit.HourTime12);
  sendToCloud.mockRejectedValueOnce(new CloudFailure({ code: 500, message: '' }));
  await tap('24-hour clock');
  expect(getScreenText()).toMatch(/24-hour clock \| off .* Operation failed. Please try again.$/);
  await tap('24-hour clock');
  expect(getScreenText()).toContain('24-hour clock | on');
  // The rejected change counts as a request, too, so the 0 for the 24-hour format appears twice
  // here but only once in the watch commands.
  expect(sendToCloud.mock.calls.map(([{ unitTime }]) => unitTime)).toEqual([1, 0, 0]);
  expect(watchCommands).toEqual([
    ['setTimeFormat', '', '1'],
    ['setTimeFormat', '', '0'],
  ]);
});
