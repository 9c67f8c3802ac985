/*
 * Checks when the watch's records start flowing to the phone's health platform, and how the
 * arrival of GPS assistance data is handled. Each row of the health table overrides parts of one
 * usable setup, which spies on the native managers then report to BackgroundTasks. The outcome is
 * read from the call that enables the platform and from the mocked toast. The phone's version
 * lives in a shared object, so it is put back after each test.
 */
import { isUserIdle, openWhenIdle } from '../../app/navigation/openWhenIdle';
import { toastShort } from '../../app/widgets/toast';
import { ConfigDeviceEpoPresence } from '../../device/ConfigDeviceEpoPresence';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { createTestHomeScreen } from '../testing';
import { BackgroundTasks } from './BackgroundTasks';

jest.mock('../../app/navigation/openWhenIdle', () => ({ isUserIdle: jest.fn(), openWhenIdle: jest.fn() }));
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));

const { healthConnectManager: healthConnect, appManager } = Iot;

/** The status of the health platform, as phones send it. */
const healthStatuses = { unavailable: 1, outdated: 2, available: 3 };

/**
 * Read once while the file loads, before a test changes it, so that the real value can be
 * restored.
 */
const { osVersion } = phone;
const setPhoneVersion = (value: number) => Object.assign(phone, { osVersion: value });

afterEach(() => setPhoneVersion(osVersion));

/**
 * A Huawei phone with version 33 is below 34 and on the list of manufacturers to check, so here
 * the answer of isServiceBind decides. A row that changes either value skips that question.
 */
const usablePlatform = {
  maker: 'Huawei',
  version: 33,
  isBound: true,
  status: healthStatuses.available,
  isInitialized: false,
  canInitialize: true,
};

// Each row holds a name, the changes to the usable setup, whether the platform gets enabled, and a
// part of the expected toast. An unbound service ends the check silently, while the other failures
// each show one toast.
it.each([
  ['a usable platform', {}, true, undefined],
  ["a platform that other apps can't use", { isBound: false }, false, undefined],
  ['the same platform on a newer phone', { isBound: false, version: 34 }, true, undefined],
  ['the same platform from another manufacturer', { isBound: false, maker: 'google' }, true, undefined],
  ['an old phone', { status: healthStatuses.unavailable }, false, 'Android 9.0'],
  ['a missing app', { status: healthStatuses.outdated }, false, 'install'],
  ['a platform that fails to initialize', { canInitialize: false }, false, 'Operation failed'],
  ['a platform that is initialized already', { canInitialize: false, isInitialized: true }, true, undefined],
])(
  'writes records to the health platform, or shows what is missing, for %s',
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
    // The rejection replaces the resolved value set above. _onInitialize turns it into a toast and
    // false. If the platform is initialized already, initialize isn't called, so the rejection has
    // no effect.
    if (!platform.canInitialize) initialize.mockRejectedValue(new Error());
    const enableHealthConnect = jest
      .spyOn(healthConnect, 'openOrCloseHealthConnect')
      .mockResolvedValue(undefined);

    await new BackgroundTasks(createTestHomeScreen())._onCheckRoom();
    expect(enableHealthConnect.mock.calls).toEqual(isEnabled ? [[true]] : []);
    expect(toastShort).toHaveBeenCalledTimes(expectedToast ? 1 : 0);
    if (expectedToast) expect(toastShort).toHaveBeenCalledWith(expect.stringContaining(expectedToast));
  },
);

it('sends GPS assistance data to the watch, and shows the progress only if the user is idle', () => {
  const presence = ConfigDeviceEpoPresence.getInstance();
  // Reports the file at once, so the choice between screen and background has been made when
  // _onDownLoadEpoFile returns.
  jest.spyOn(presence, '_downloadEpoFileData').mockImplementation((onFileRequested) => onFileRequested());
  const sendInBackground = jest.spyOn(presence, '_onEpoStart').mockImplementation();
  const backgroundTasks = new BackgroundTasks(createTestHomeScreen());
  jest.mocked(isUserIdle).mockReturnValue(false);
  backgroundTasks._onDownLoadEpoFile();
  expect(sendInBackground).toHaveBeenCalledTimes(1);
  expect(openWhenIdle).not.toHaveBeenCalled();
  jest.mocked(isUserIdle).mockReturnValue(true);
  backgroundTasks._onDownLoadEpoFile();
  // Still one call, from the first run: an idle user gets the screen instead of the background
  // transfer.
  expect(sendInBackground).toHaveBeenCalledTimes(1);
  expect(jest.mocked(openWhenIdle).mock.calls).toEqual([['epoSendingScreen']]);
});
