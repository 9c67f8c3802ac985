import { createTestNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { pressControl } from '../../device/testing';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { systemServices } from '../../platform/systemServices';
import { PermissionListScreen } from './PermissionListScreen';

const waitForUpdates = () => jest.advanceTimersByTimeAsync(0);

async function openScreen() {
  pressControl('Phone settings', 'Revoke all permissions');
  const screen = new PermissionListScreen(createTestNavigation({ mac: '' }));
  screen.onMount();
  await waitForUpdates();
  const getRow = (name: string) => {
    const item = screen.state.permissions.find((permission) => permission.name === name);
    if (!item) throw new Error(`There is no row "${name}".`);
    return item;
  };
  return { screen, getRow, isGranted: (name: string) => getRow(name).isGranted };
}

beforeEach(() => {
  jest.useFakeTimers();
  TouchFilter.timeMap.clear();
});
afterEach(() => pressControl('Phone settings', 'Grants permissions', 'on'));

it('requests the background location only after access to the location was granted', async () => {
  const request = jest.spyOn(systemServices, 'requestPermissions').mockClear();
  const { screen, getRow, isGranted } = await openScreen();
  await screen._onPermissionItemClick(getRow('location'));
  expect(request.mock.calls).toEqual([
    [['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION']],
    [['ACCESS_BACKGROUND_LOCATION']],
  ]);
  expect([isGranted('location'), isGranted('nearbyDevices'), isGranted('camera')]).toEqual([
    true,
    false,
    false,
  ]);
});

it('ignores permissions that Android 9 does not have', async () => {
  const replacedVersion = jest.replaceProperty(phone, 'osVersion', 28);
  const request = jest.spyOn(systemServices, 'requestPermissions').mockClear();
  const { screen, getRow, isGranted } = await openScreen();
  expect(isGranted('physicalActivity')).toBe(true);
  await screen._onPermissionItemClick(getRow('location'));
  expect(request.mock.calls).toEqual([[['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION']]]);
  expect([isGranted('location'), isGranted('nearbyDevices')]).toEqual([true, true]);
  replacedVersion.restore();
});

it('shows the permissions even if the phone does not return whether the app has access to notifications', async () => {
  const isNotificationOpenning = jest
    .spyOn(Iot.devicesManager, 'isNotificationOpenning')
    .mockReturnValue(new Promise(() => {}));
  const { screen, isGranted } = await openScreen();
  await jest.advanceTimersByTimeAsync(15_000);
  expect(screen.state.permissions).toHaveLength(8);
  expect(isGranted('notice_remind')).toBe(false);
  isNotificationOpenning.mockRestore();
});

it('requests a permission once after a double tap', async () => {
  const request = jest.spyOn(systemServices, 'requestPermissions').mockClear();
  const { screen, getRow } = await openScreen();
  await Promise.all(
    [getRow('camera'), getRow('camera'), getRow('contact')].map(screen._onPermissionItemClick),
  );
  expect(request.mock.calls).toEqual([[['CAMERA']], [['READ_CONTACTS']]]);
});

it('refers the user to the phone settings once the phone no longer shows the permission prompt', async () => {
  const { screen, getRow, isGranted } = await openScreen();
  pressControl('Phone settings', 'Grants permissions', 'off');
  const explainedPermissions = [];
  for (let attempt = 0; attempt < 3; attempt++) {
    await screen._onPermissionItemClick(getRow('camera'));
    await jest.advanceTimersByTimeAsync(1001);
    explainedPermissions.push(screen.state.currentClickPermission?.name);
  }
  expect([explainedPermissions[0], explainedPermissions[2], isGranted('camera')]).toEqual([
    undefined,
    'camera',
    false,
  ]);
});
