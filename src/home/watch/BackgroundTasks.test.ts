import { toastShort } from '../../app/widgets/toast';
import { Iot } from '../../platform/native/Iot';
import { HealthSdkStatus } from '../../platform/native/RNIotHealthConnect';
import { phone } from '../../platform/phone';
import { createTestHomeScreen } from '../testing';
import { BackgroundTasks } from './BackgroundTasks';

jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));

const { healthConnectManager: healthConnect, appManager } = Iot;
const { SDK_UNAVAILABLE, SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED, SDK_AVAILABLE } = HealthSdkStatus;

const { version } = phone;
const setPhoneVersion = (value: number) => Object.assign(phone, { version: value });

afterEach(() => {
  setPhoneVersion(version);
  jest.restoreAllMocks();
});

const usablePlatform = {
  maker: 'Huawei',
  version: 33,
  isBound: true,
  status: SDK_AVAILABLE,
  isInitialized: false,
  canInitialize: true,
};

it.each([
  ['a usable platform', {}, true, undefined],
  ['a platform that lets nobody in', { isBound: false }, false, undefined],
  ['the same on a newer phone', { isBound: false, version: 34 }, true, undefined],
  ['the same from another maker', { isBound: false, maker: 'google' }, true, undefined],
  ['an old phone', { status: SDK_UNAVAILABLE }, false, 'Android 9.0'],
  ['a missing app', { status: SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED }, false, 'install'],
  ['a platform that does not start', { canInitialize: false }, false, 'Operation failed'],
  ['one that has started before', { canInitialize: false, isInitialized: true }, true, undefined],
])(
  'has records written to the health platform, or says what is missing: %s',
  async (_, changes, isEnabled, expectedToast) => {
    const platform = { ...usablePlatform, ...changes };
    setPhoneVersion(platform.version);
    jest.mocked(toastShort).mockClear();
    jest.spyOn(appManager, 'reactLog').mockImplementation();
    jest.spyOn(appManager, 'getRoomModel').mockResolvedValue(platform.maker);
    jest.spyOn(healthConnect, 'isServiceBind').mockResolvedValue(platform.isBound);
    jest.spyOn(healthConnect, 'getSdkStatus').mockResolvedValue(platform.status);
    jest.spyOn(healthConnect, 'isInitialize').mockResolvedValue(platform.isInitialized);
    const initialize = jest.spyOn(healthConnect, 'initialize').mockResolvedValue(true);
    if (!platform.canInitialize) initialize.mockRejectedValue(new Error());
    const enableHealthConnect = jest
      .spyOn(healthConnect, 'openOrCloseHealthConnect')
      .mockResolvedValue(undefined);

    await new BackgroundTasks(createTestHomeScreen())._onCheckRoom();
    expect(enableHealthConnect).toHaveBeenCalledTimes(isEnabled ? 1 : 0);
    expect(toastShort).toHaveBeenCalledTimes(expectedToast ? 1 : 0);
    if (expectedToast) expect(toastShort).toHaveBeenCalledWith(expect.stringContaining(expectedToast));
  },
);
