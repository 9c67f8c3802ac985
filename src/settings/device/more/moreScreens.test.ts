import { testNavigation } from '../../../app/navigation/testing';
import { WatchAppearanceType } from '../../../device/enumerations';
import { onAnnouncement } from '../../../platform/announce';
import { appEvents } from '../../../platform/events';
import { Iot } from '../../../platform/native/Iot';
import { openRow, rowTap } from '../settingRow';
import { BrightScreen } from './BrightScreen';
import { FindDeviceScreen } from './FindDeviceScreen';
import { moreRowsOf } from './moreRows';

const { devicesManager } = Iot;
const told = jest.fn();
onAnnouncement(told);
const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

const { square1, square2 } = WatchAppearanceType;
const login = { userVO: { userId: 7 } } as Parameters<typeof rowTap>[2];

beforeEach(() => {
  told.mockReset();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
});
afterEach(() => jest.restoreAllMocks());

it.each([
  ['the first model rings at once', square1, 'find_device', 'findDevice', []],
  ['the second has a page for it', square2, 'find_device', 'findDevice', ['findDeviceScreen']],
  ['a value that nobody knows is not shown as off', square2, 'brightScreen', 'getParamSetting', []],
] as const)('opens what lies behind "More": %s', async (_, pid, type, operation, routes) => {
  jest.spyOn(devicesManager, operation).mockResolvedValue('["07"]');
  const navigation = testNavigation();
  const row = moreRowsOf(pid).find((each) => each.type === type);
  if (row) await openRow(row, rowTap(navigation, { mac: 'aa11', pid }, login));
  expect(navigation.navigate.mock.calls.map(([route]) => route)).toEqual(routes);
});

it('stops the ringing when the user leaves, also when the watch had yet to begin', async () => {
  jest.spyOn(devicesManager, 'findDevice').mockResolvedValue(1);
  const stop = jest.spyOn(devicesManager, 'stopFindDevice').mockResolvedValue(1);
  for (const wait of [settle, async () => {}]) {
    const screen = new FindDeviceScreen('aa11');
    screen.open();
    screen.toggle();
    await wait();
    screen.close();
    await settle();
  }
  expect(stop).toHaveBeenCalledTimes(2);
});

it('leaves a refused switch where the user put it, and follows the one on the watch', async () => {
  const write = jest.spyOn(devicesManager, 'switchDisturbMode').mockRejectedValue(new Error());
  const screen = new BrightScreen({ mac: 'aa11', pid: square2, userId: '7', toggle: true });
  screen.open();
  screen._onToggleChange(false);
  await settle();
  expect([screen.state.brightToggle, told.mock.calls.length]).toEqual([false, 1]);

  appEvents.emit('DeviceBaseEvent', { category: 'bright', result: '01' });
  appEvents.emit('DeviceBaseEvent', { category: 'bright', result: '02' });
  expect([screen.state.brightToggle, write.mock.calls.length]).toEqual([true, 1]);
  screen.close();
});
