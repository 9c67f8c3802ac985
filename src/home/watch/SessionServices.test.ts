/*
 * Takes `_onCheckRoom` through its possible outcomes, one per table row: records are written to
 * the health platform, or not, with or without a toast. Each row changes a few values of a usable
 * setup, and these become the answers of the native managers. The phone's version is changed on
 * the shared `phone` object and put back afterwards.
 */
import { toastShort } from '../../app/widgets/toast';
import { Iot } from '../../platform/native/Iot';
import { HealthSdkStatus } from '../../platform/native/RNIotHealthConnect';
import { phone } from '../../platform/phone';
import { testHome } from '../testing';
import { SessionServices } from './SessionServices';

jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));

const { healthConnectManager: health, appManager } = Iot;
const { SDK_UNAVAILABLE, SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED, SDK_AVAILABLE } = HealthSdkStatus;

const { version } = phone;
const setVersion = (value: number) => Object.assign(phone, { version: value });

afterEach(() => {
  // Assigned directly and not through a spy, so `restoreAllMocks` wouldn't bring it back.
  setVersion(version);
  jest.restoreAllMocks();
});

/**
 * Maker and version are chosen so that the service check runs: 33 is below 34, and 'Huawei' is on
 * the list once in lower case. Hence `isBound: false` alone stops the writing, but not with
 * version 34 or another maker.
 */
const usable = {
  maker: 'Huawei',
  version: 33,
  isBound: true,
  status: SDK_AVAILABLE,
  isInitialised: false,
  canInitialise: true,
};

// After the name come the changes, whether writing is switched on, and a part of the expected
// toast, undefined for none. An unreachable service stops silently.
it.each([
  ['a usable platform', {}, true, undefined],
  ['a platform that lets nobody in', { isBound: false }, false, undefined],
  ['the same on a newer phone', { isBound: false, version: 34 }, true, undefined],
  ['the same from another maker', { isBound: false, maker: 'google' }, true, undefined],
  ['an old phone', { status: SDK_UNAVAILABLE }, false, 'Android 9.0'],
  ['a missing app', { status: SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED }, false, 'install'],
  ['a platform that does not start', { canInitialise: false }, false, 'Operation failed'],
  ['one that has started before', { canInitialise: false, isInitialised: true }, true, undefined],
])(
  'has records written to the health platform, or says what is missing: %s',
  async (_, changes, isOn, tip) => {
    const given = { ...usable, ...changes };
    setVersion(given.version);
    jest.mocked(toastShort).mockClear();
    jest.spyOn(appManager, 'reactLog').mockImplementation();
    jest.spyOn(appManager, 'getRoomModel').mockResolvedValue(given.maker);
    jest.spyOn(health, 'isServiceBind').mockResolvedValue(given.isBound);
    jest.spyOn(health, 'getSdkStatus').mockResolvedValue(given.status);
    jest.spyOn(health, 'isInitialize').mockResolvedValue(given.isInitialised);
    const initialise = jest.spyOn(health, 'initialize').mockResolvedValue(true);
    // The rejection must end in a toast, not in an error. In the row already initialised it goes
    // unnoticed, because `initialize` isn't called then.
    if (!given.canInitialise) initialise.mockRejectedValue(new Error());
    const write = jest.spyOn(health, 'openOrCloseHealthConnect').mockResolvedValue(undefined);

    await new SessionServices(testHome())._onCheckRoom();
    expect(write).toHaveBeenCalledTimes(isOn ? 1 : 0);
    expect(toastShort).toHaveBeenCalledTimes(tip ? 1 : 0);
    if (tip) expect(toastShort).toHaveBeenCalledWith(expect.stringContaining(tip));
  },
);
