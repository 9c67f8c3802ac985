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

const settle = () => new Promise((resolve) => setTimeout(resolve, 50));

async function openScreen(): Promise<ScanScreen> {
  const model = new ScanScreen(navigation as never);
  model.onMount();
  await settle();
  return model;
}

it('hands on the first code only, then closes', async () => {
  const model = await openScreen();
  expect(model.state).toMatchObject({ isFocus: true, isRefused: false });
  pressOnWatch(WATCH, 'Show its code');
  model._onPushBackQrCode('another one');
  expect(onCode.mock.calls).toEqual([[expect.stringContaining(WATCH.mac)]]);
  expect(pop).toHaveBeenCalledTimes(1);
  model.onUnmount();
});

it.each([true, false])(
  'leads to the settings once the camera was explained (%s) and refused',
  async (camera) => {
    pressControl('Phone settings', 'Grants what the app asks', 'off');
    pressControl('Phone settings', 'Take back all permissions');
    DataCache.getInstance().savePermissionsConfirmInfo({ camera });
    const model = await openScreen();
    expect(model.state).toMatchObject({ isRefused: true, showPermissionSetting: camera });
    model.openSettings();
    expect(model.state.showPermissionSetting).toBe(false);
    model.onUnmount();
  },
);

it('shows the picture once the user has allowed the camera in the settings', async () => {
  const onAppState = jest.spyOn(AppState, 'addEventListener');
  pressControl('Phone settings', 'Grants what the app asks', 'off');
  pressControl('Phone settings', 'Take back all permissions');
  const model = await openScreen();
  const comeBack = async () => {
    onAppState.mock.lastCall?.[1]('active');
    await settle();
  };
  await comeBack();
  expect(model.state.isRefused).toBe(true);

  pressControl('Phone settings', 'Grants what the app asks', 'on');
  await systemServices.requestPermissions(['CAMERA']);
  await comeBack();
  expect(model.state).toMatchObject({ isRefused: false, showPermissionSetting: false });
  model.onUnmount();
});
