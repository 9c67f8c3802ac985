import { createTestNavigation } from '../../app/navigation/testing';
import { type AccountDeviceItem, ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import * as explanations from '../../device/permissions/explanations';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { WatchSearch } from './WatchSearch';

class Tab extends ScreenModel<object> {
  readonly navigation = createTestNavigation();
}

const presence = ConnectDevicePresence.getInstance();
const watch = { mac: 'aa11', pid: '1', color: '02' } as AccountDeviceItem;

const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

let tab: Tab;
let search: WatchSearch;
let find: (watch: AccountDeviceItem) => void;
let endScan: () => void;
let bind: jest.SpyInstance;

/** Whether the sheet shows after a tap on "+". */
async function open(): Promise<boolean> {
  await search.show();
  return search.state.sheet === 'open';
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.devicesManager, 'getBleSwitchStatus').mockResolvedValue(true);
  jest.spyOn(Iot.devicesManager, 'cancelScan').mockImplementation();
  jest.spyOn(presence, '_onStartScanDeviceList').mockImplementation((_, onFound, onEnd = () => {}) => {
    [find, endScan] = [onFound, onEnd];
  });
  bind = jest.spyOn(presence, '_onDeviceBounded').mockImplementation();
  tab = new Tab({});
  search = new WatchSearch(tab);
});

afterEach(() => {
  tab.onUnmount();
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('opens once its last closing is over, and is not closed by it', async () => {
  expect(await open()).toBe(true);
  search.slideAway();
  await wait(300 + 399);
  expect(await open()).toBe(false);
  await wait(1);
  expect(await open()).toBe(true);

  search.dismiss();
  search.vanish();
  expect(await open()).toBe(true);
  await wait(1000);
  expect(search.state.sheet).toBe('open');
});

it('says that there is no watch only after the newest search has found none', async () => {
  await open();
  const endFirst = endScan;
  search.look();
  endFirst();
  expect(search.state.isSearching).toBe(true);
  endScan();
  expect(search.state).toMatchObject({ isSearching: false, resultDevices: [] });
});

it('opens at once and looks around when the radio is free, unless the user has left by then', async () => {
  const look = jest.mocked(presence._onStartScanDeviceList);
  for (const isLeft of [true, false]) {
    let free = () => {};
    void search.show(new Promise<void>((resolve) => (free = resolve)));
    await wait(0);
    expect(search.state).toMatchObject({ sheet: 'open', isSearching: true });
    if (isLeft) search.vanish();
    free();
    await wait(0);
    expect(look).toHaveBeenCalledTimes(isLeft ? 0 : 1);
  }
});

it('does not open once the user has left while the phone looked for its Bluetooth', async () => {
  Object.assign(tab.navigation, { isFocused: () => false });
  expect(await open()).toBe(false);
});

it('hears of no watch any more once it is closed', async () => {
  jest.mocked(presence._onStartScanDeviceList).mockRestore();
  jest.spyOn(Iot.devicesManager, 'scanBLEDevice').mockReturnValue(new Promise(() => {}));
  const see = (mac: string) => appEvents.emit('ScanEvent', { ...watch, name: '', mac });
  for (const leave of [search.dismiss, search.vanish]) {
    await open();
    await wait(100);
    see('aa11');
    await wait(0);
    expect(search.state.resultDevices).toHaveLength(1);
    leave();
    await wait(1000);
    see('bb22');
    await wait(0);
    expect(search.state.resultDevices).toEqual([]);
  }
});

it('lists each watch once, and adds the one that is tapped', async () => {
  await open();
  find(watch);
  find({ ...watch, mac: 'AA11' });
  expect(search.state.resultDevices).toEqual([watch]);

  search.choose(watch);
  expect(bind).toHaveBeenCalledWith('aa11', '1', '02');
  expect(await open()).toBe(true);
  expect(search.state.resultDevices).toEqual([]);
});

it('stays open when the user does not want the camera', async () => {
  const explain = jest.spyOn(explanations, 'showModalToConfirmPermission').mockResolvedValue('declined');
  await open();
  await search.scanCode();
  expect(tab.navigation.navigate).not.toHaveBeenCalled();
  expect(search.state.sheet).toBe('open');

  explain.mockResolvedValue('known');
  await search.scanCode();
  expect(tab.navigation.navigate).toHaveBeenCalledWith('Scan', expect.anything());
  expect(search.state.sheet).toBe('closed');
});
