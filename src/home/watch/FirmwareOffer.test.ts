/*
 * Runs `FirmwareOffer` on a test home with the cloud's firmware check mocked, and reads the
 * outcome from the home's state. Two tests let `offer` answer each check at once; the other two
 * keep the mock silent and call its success callbacks by hand, so that a withdrawal or a second
 * check comes before the answer. Closed notices live in the shared `DataCache`, which therefore
 * has to be loaded and cleared before each test.
 */
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { testHome } from '../testing';
import { FirmwareOffer } from './FirmwareOffer';

const mockCheck = jest.fn();
jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    /**
     * Read when an instance is created, so `mockCheck` is already set although Jest hoists this
     * mock above the constant.
     */
    _onCheckOtaAvailable = mockCheck;
  },
}));

let home: ReturnType<typeof testHome>;
let firmware: FirmwareOffer;

const offer = (newVersion?: string) =>
  mockCheck.mockImplementation((_, __, ok) => ok({ code: 2000, data: newVersion ? [{ newVersion }] : [] }));

/** Whether the notice shows after the watch has told its version. */
async function check(mac: string, version = '1.0.0.0'): Promise<boolean> {
  await firmware._onCheckOtaAvailable(mac, version);
  // The flag and the animation are set separately, so both must agree after each check.
  expect(home.state.newVersionFlag).toBe(home.state.updateAnimateState === 1);
  return home.state.newVersionFlag;
}

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  DataCache.getInstance().saveNewVersion({ newVersion: '', deviceId: '' });
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  home = testHome();
  firmware = new FirmwareOffer(home);
});

afterEach(() => jest.restoreAllMocks());

it('remembers a closed notice for its version and its watch', async () => {
  offer('1.0.1.0');
  expect(await check('aa:bb')).toBe(true);
  firmware._onCloseOtaView();
  // Upper case must still match the closed 'aa:bb', while 'cc:dd' below has no closed notice.
  expect(await check('AA:BB')).toBe(false);
  expect(await check('cc:dd')).toBe(true);
  offer();
  expect(await check('aa:bb')).toBe(false);
  offer('1.0.2.0');
  expect(await check('aa:bb')).toBe(true);
  expect(await check('aa:bb', 'V1.0.2.0')).toBe(false);
});

it('shows after a start what was offered before it', async () => {
  offer('1.0.1.0');
  await check('aa:bb');
  const next = testHome();
  new FirmwareOffer(next).recall('AA:BB');
  expect(next.state).toMatchObject({
    updateAnimateState: 1,
    otaNewVersion: '1.0.1.0',
    otaOldVersion: '1.0.0.0',
  });
  firmware._onCloseOtaView();
  const last = testHome();
  new FirmwareOffer(last).recall('aa:bb');
  expect(last.state.updateAnimateState).toBe(0);
});

it('offers nothing for a watch that is away by the time the cloud answers', async () => {
  mockCheck.mockReset();
  const end = firmware._onCheckOtaAvailable('aa:bb', '1.0.0.0');
  firmware.withdraw();
  // The third argument is the success callback. `withdraw` has emptied `askedFor`, so this answer
  // no longer matches 'aa:bb' and is dropped.
  mockCheck.mock.calls[0][2]({ code: 2000, data: [{ newVersion: '2.0.0.0' }] });
  await end;
  expect(home.state).toMatchObject({ newVersionFlag: false, updateAnimateState: 0 });
});

it('keeps to the watch that was asked for last', async () => {
  mockCheck.mockReset();
  const checks = ['aa:bb', 'cc:dd'].map((mac) => firmware._onCheckOtaAvailable(mac, '1.0.0.0'));
  const [[, , answerFirst], [, , answerSecond]] = mockCheck.mock.calls;
  answerSecond({ code: 2000, data: [] });
  // The first watch's answer comes last and does offer firmware, but `askedFor` is 'cc:dd' by now.
  answerFirst({ code: 2000, data: [{ newVersion: '2.0.0.0' }] });
  await Promise.all(checks);
  expect(home.state.newVersionFlag).toBe(false);
});
