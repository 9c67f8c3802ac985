import { createTestNavigation } from '../../app/navigation/testing';
import { pressControl } from '../../device/testing';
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

it('refers the user to the phone settings once the phone no longer shows the permission prompt', async () => {
  const { screen, getRow, isGranted } = await openScreen();
  pressControl('Phone settings', 'Grants permissions', 'off');
  const explainedPermissions = [];
  for (let attempt = 0; attempt < 3; attempt++) {
    await screen._onPermissionItemClick(getRow('camera'));
    explainedPermissions.push(screen.state.currentClickPermission?.name);
  }
  expect([explainedPermissions[0], explainedPermissions[2], isGranted('camera')]).toEqual([
    undefined,
    'camera',
    false,
  ]);
});
