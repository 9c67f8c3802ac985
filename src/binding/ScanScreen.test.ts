import { AppState } from 'react-native';
import { pressControl, pressOnWatch, WATCH } from '../device/testing';
import { DataCache } from '../platform/DataCache';
import { systemServices } from '../platform/systemServices';
import { ScanScreen } from './ScanScreen';

const onCode = jest.fn();
const pop = jest.fn();
const navigation = {
  getParam: () => onCode,
  pop,
  addListener: (_: string, onFocus: () => void) => {
    onFocus();
    return { remove: () => {} };
  },
};

const waitForUpdates = () => new Promise((resolve) => setTimeout(resolve, 50));

async function openScreen(): Promise<ScanScreen> {
  const model = new ScanScreen(navigation as never);
  model.onMount();
  await waitForUpdates();
  return model;
}

it('returns only the first code, then closes the screen', async () => {
  const model = await openScreen();
  expect(model.state).toMatchObject({ isFocus: true, isCameraUnavailable: false });
  pressOnWatch(WATCH, 'Show QR code');
  model._onPushBackQrCode('another one');
  expect(onCode.mock.calls).toEqual([[expect.stringContaining(WATCH.mac)]]);
  expect(pop).toHaveBeenCalledTimes(1);
  model.onUnmount();
});

it.each([true, false])(
  "offers the phone's settings after a refusal only if the app had explained why it needs the camera (%s)",
  async (isCameraExplained) => {
    pressControl('Phone settings', 'Grants permissions', 'off');
    pressControl('Phone settings', 'Revoke all permissions');
    DataCache.getInstance().savePermissionsConfirmInfo({ camera: isCameraExplained });
    const model = await openScreen();
    expect(model.state).toMatchObject({
      isCameraUnavailable: true,
      showPermissionSetting: isCameraExplained,
    });
    model.openSettings();
    expect(model.state.showPermissionSetting).toBe(false);
    model.onUnmount();
  },
);

it("starts the camera once the user has allowed it in the phone's settings", async () => {
  const onAppState = jest.spyOn(AppState, 'addEventListener');
  pressControl('Phone settings', 'Grants permissions', 'off');
  pressControl('Phone settings', 'Revoke all permissions');
  const model = await openScreen();
  const returnToApp = async () => {
    onAppState.mock.lastCall?.[1]('active');
    await waitForUpdates();
  };
  await returnToApp();
  expect(model.state.isCameraUnavailable).toBe(true);

  pressControl('Phone settings', 'Grants permissions', 'on');
  await systemServices.requestPermissions(['CAMERA']);
  await returnToApp();
  expect(model.state).toMatchObject({ isCameraUnavailable: false, showPermissionSetting: false });
  model.onUnmount();
});
