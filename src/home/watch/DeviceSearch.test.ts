/*
 * Drives the search sheet through a test home, with Bluetooth on and the native scan and binding
 * mocked. The scan mock keeps the callback it receives, so a test plays the scanner by calling
 * find, which works only after open has started a scan. Faked time steps through the phases of
 * closing.
 */
import { type AccountDeviceItem, ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import * as explanations from '../../device/permissions/explanations';
import { Iot } from '../../platform/native/Iot';
import { testHome } from '../testing';
import { DeviceSearch } from './DeviceSearch';

const presence = ConnectDevicePresence.getInstance();
const watch = { mac: 'aa11', pid: '1', color: '02' } as AccountDeviceItem;

const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

let home: ReturnType<typeof testHome>;
let search: DeviceSearch;
let find: (watch: AccountDeviceItem) => void;
let bind: jest.SpyInstance;

/** Whether the sheet shows after a tap on "+". */
async function open(): Promise<boolean> {
  await search._onHomeSearchDevice();
  return search.state.deviceModalShowFlag;
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.devicesManager, 'getBleSwitchStatus').mockResolvedValue(true);
  jest.spyOn(Iot.devicesManager, 'cancelScan').mockImplementation();
  jest.spyOn(presence, '_onStartScanDeviceList').mockImplementation((_, onFound) => {
    find = onFound;
  });
  bind = jest.spyOn(presence, '_onDeviceBounded').mockImplementation();
  home = testHome();
  search = new DeviceSearch(home);
});

afterEach(() => {
  home.close();
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('opens once its last closing is over, and never during a pull', async () => {
  // A tap that is refused during a pull must not mark the sheet as showing, or the next tap would
  // be refused too.
  home.setState({ isRefreshing: true });
  expect(await open()).toBe(false);
  home.setState({ isRefreshing: false });
  expect(await open()).toBe(true);

  // The sheet slides for 300 ms, is then hidden and reset, and stays blocked for another 400 ms. A
  // tap after 399 of them is refused, and one a millisecond later works.
  search.slideAway();
  await wait(300);
  expect(search.state).toMatchObject({ deviceModalShowFlag: false, changeModelY: 0 });
  await wait(399);
  expect(await open()).toBe(false);
  await wait(1);
  expect(await open()).toBe(true);
});

it('lists each watch once, and drops the connected one for the one that is tapped', async () => {
  await open();
  find(watch);
  // The same watch in upper case: the first entry is kept.
  find({ ...watch, mac: 'AA11' });
  expect(search.state.resultDevices).toEqual([watch]);

  jest.spyOn(Iot.devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
  const drop = jest.spyOn(Iot.devicesManager, 'disConnectAllDevice').mockResolvedValue(undefined);
  await search.choose(watch);
  expect(presence.isActiveDisConnnect).toBe(true);
  expect(drop).toHaveBeenCalled();
  expect(bind).toHaveBeenCalledWith('aa11', '1', '02');
  // Choosing a watch skips the 400 ms block, so the sheet reopens immediately, and the new scan
  // starts with an empty list.
  expect(await open()).toBe(true);
  expect(search.state.resultDevices).toEqual([]);
});

it('stays open when the user does not want the camera', async () => {
  // Declining returns before the scan is stopped or the sheet closed. The answer 'known' goes on
  // to the scanner.
  const explain = jest.spyOn(explanations, 'showModalToConfirmPermission').mockResolvedValue('declined');
  await open();
  await search.scanCode();
  expect(home.navigation.navigate).not.toHaveBeenCalled();
  expect(search.state.deviceModalShowFlag).toBe(true);

  explain.mockResolvedValue('known');
  await search.scanCode();
  expect(home.navigation.navigate).toHaveBeenCalledWith('Scan', expect.anything());
  expect(search.state.deviceModalShowFlag).toBe(false);
});
