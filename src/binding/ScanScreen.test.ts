import { act, cleanup } from '@testing-library/react';
import { Linking } from 'react-native';
import { advanceTime, getScreenText, renderScreen, tap } from '../app/navigation/screenTesting';
import { pressControl, pressOnWatch, WATCH } from '../device/testing';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { phone } from '../platform/phone';
import { systemServices } from '../platform/systemServices';
import { setAppState } from '../platform/testing';
import { ScanScreenView } from './ScanScreenView';

interface CameraProps {
  onBarcodeScanned: (code: { data: string }) => void;
  onMountError: () => void;
}

/**
 * Holds the props of the latest camera render, so that tests can call its callbacks as the camera
 * would.
 */
let mockCamera: CameraProps;
jest.mock('expo-camera', () => ({
  CameraView: (props: CameraProps) => {
    mockCamera = props;
    return 'camera image';
  },
}));
// Resolves without loading anything; the preview renders nothing until this promise has settled.
jest.mock('./codeReader', () => ({ loadBarcodeDetector: async () => {} }));

const onQrCodeCallback = jest.fn();

beforeEach(() => {
  jest.useFakeTimers();
  pressControl('Phone settings', 'Grants permissions', 'on');
});

/**
 * The camera waits for the first focus, so the event has to be emitted by hand. Advancing the time
 * then lets the permission request finish, which on iOS starts only 500 ms after mounting.
 */
async function openScreen() {
  const navigation = renderScreen(ScanScreenView, { onQrCodeCallback });
  await act(async () => navigation.emit('didFocus'));
  await advanceTime();
  return navigation;
}

it('returns only the first code, then closes the screen', async () => {
  const navigation = await openScreen();
  expect(getScreenText()).toBe('camera image');
  // The simulated code and the camera end in the same handler, so the camera's code counts as the
  // second one and is dropped.
  pressOnWatch(WATCH, 'Show QR code');
  mockCamera.onBarcodeScanned({ data: 'another one' });
  expect(onQrCodeCallback.mock.calls).toEqual([[expect.stringContaining(WATCH.mac)]]);
  expect(navigation.pop).toHaveBeenCalledTimes(1);
  // A newly opened screen has a new model that hasn't scanned anything yet, so it accepts a code
  // again.
  cleanup();

  await openScreen();
  mockCamera.onBarcodeScanned({ data: 'a printed code' });
  expect(onQrCodeCallback).toHaveBeenLastCalledWith('a printed code');
});

const refusePermissions = () => {
  pressControl('Phone settings', 'Grants permissions', 'off');
  pressControl('Phone settings', 'Revoke all permissions');
};

it.each([true, false])(
  "offers the phone's settings after a refusal only if the app had explained why it needs the camera (%s)",
  async (isCameraExplained) => {
    const openSettings = jest.spyOn(Iot.appManager, 'goSettingPermission').mockResolvedValue(undefined);
    refusePermissions();
    DataCache.getInstance().savePermissionsConfirmInfo({ camera: isCameraExplained });
    await openScreen();
    // On Android, going to the settings closes the dialog first. Both cases therefore end with the
    // same text, and only the explained one shows the dialog before that.
    if (isCameraExplained) {
      expect(getScreenText()).toMatch(/^Please allow camera permission .* \| GOT IT \| GO TO SETTINGS$/);
      await tap('GO TO SETTINGS');
      expect(openSettings).toHaveBeenCalledTimes(1);
    }
    expect(getScreenText()).toBe('Camera permission is disabled');
  },
);

it('leads the user to the settings of an iPhone that blocks the camera', async () => {
  const osMock = jest.replaceProperty(phone, 'os', 'ios');
  const openUrl = jest.spyOn(Linking, 'openURL').mockResolvedValue(undefined);
  // Only the first request is answered with 'blocked', the one status that opens the iOS dialog.
  jest.spyOn(systemServices, 'requestPermissions').mockResolvedValueOnce({ CAMERA: 'blocked' } as never);
  const navigation = await openScreen();
  expect(getScreenText()).toBe(
    'Camera permission is disabled | Enable camera permission in "Settings > QIV Watch" | GOT IT | GO TO SETTINGS',
  );
  await tap('GO TO SETTINGS');
  expect(openUrl.mock.calls).toEqual([['app-settings:']]);
  // On iOS the dialog is still open after the trip to the settings, so this button can still be
  // tapped. It must close the dialog without opening the settings again.
  await tap('GOT IT');
  expect(getScreenText()).toBe('Camera permission is disabled');
  expect(openUrl).toHaveBeenCalledTimes(1);
  await tap('BACK');
  expect(navigation.pop).toHaveBeenCalledTimes(1);
  osMock.restore();
});

it("starts the camera once the user has allowed it in the phone's settings", async () => {
  refusePermissions();
  DataCache.getInstance().savePermissionsConfirmInfo({ camera: true });
  await openScreen();
  const returnToApp = async () => {
    await act(async () => setAppState('background'));
    await act(async () => setAppState('active'));
    await advanceTime();
  };
  // The permission is still refused at this point, so the recheck ends early and leaves the dialog
  // open.
  await returnToApp();
  expect(getScreenText()).toMatch(/^Please allow camera permission/);

  pressControl('Phone settings', 'Grants permissions', 'on');
  // Stands for the user granting the permission in the settings. The screen itself only checks the
  // permission on return and doesn't ask again.
  await systemServices.requestPermissions(['CAMERA']);
  await returnToApp();
  expect(getScreenText()).toBe('camera image');
  // A camera that fails to start leads to the same text as a refused permission.
  act(() => mockCamera.onMountError());
  expect(getScreenText()).toBe('Camera permission is disabled');
});
