import { toastShort } from '../../app/widgets/toast';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { testHome } from '../testing';
import { FirmwareOffer } from './FirmwareOffer';

const mockCheck = jest.fn();
jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onCheckOtaAvailable = mockCheck;
  },
}));
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));

let home: ReturnType<typeof testHome>;
let firmware: FirmwareOffer;

const offer = (newVersion?: string) =>
  mockCheck.mockImplementation((_, __, ok) => ok({ data: newVersion ? [{ newVersion }] : [] }));

/** Whether the notice shows after the watch has told its version. */
function check(mac: string, version = '1.0.0.0'): boolean {
  firmware._onCheckOtaAvailable(mac, version);
  expect(home.state.newVersionFlag).toBe(home.state.updateAnimateState === 1);
  return home.state.newVersionFlag;
}

beforeEach(async () => {
  await DataCache.getInstance().loaded;
  DataCache.getInstance().saveNewVersion({ newVersion: '', deviceId: '' });
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  home = testHome();
  firmware = new FirmwareOffer(home);
});

afterEach(() => jest.restoreAllMocks());

it('remembers a closed notice for its version and its watch', () => {
  offer('1.0.1.0');
  expect(check('aa:bb')).toBe(true);
  firmware._onCloseOtaView();
  expect(check('AA:BB')).toBe(false);
  expect(check('cc:dd')).toBe(true);
  offer();
  expect(check('aa:bb')).toBe(false);
  offer('1.0.2.0');
  expect(check('aa:bb')).toBe(true);
  expect(check('aa:bb', 'V1.0.2.0')).toBe(false);
});

it('keeps to the watch that was asked for last', () => {
  mockCheck.mockReset();
  firmware._onCheckOtaAvailable('aa:bb', '1.0.0.0');
  firmware._onCheckOtaAvailable('cc:dd', '1.0.0.0');
  const [[, , answerFirst], [, , answerSecond]] = mockCheck.mock.calls;
  answerSecond({ data: [] });
  answerFirst({ data: [{ newVersion: '2.0.0.0' }] });
  expect(home.state.newVersionFlag).toBe(false);
});

it.each([
  ['a watch that is away', false, 80, 'Please connect the device first'],
  ['a low battery', true, 19, 'Battery is too low'],
  ['just enough battery', true, 20, undefined],
  ['an unknown battery', true, -1, undefined],
])('opens the update unless something is in the way: %s', async (_, isConnected, battery, obstacle) => {
  jest.mocked(toastShort).mockClear();
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(isConnected);
  home.battery = battery;
  await firmware._onPushToOtaScreen();
  expect(home.navigation.navigate).toHaveBeenCalledTimes(obstacle ? 0 : 1);
  if (obstacle) expect(toastShort).toHaveBeenCalledWith(expect.stringContaining(obstacle));
});
