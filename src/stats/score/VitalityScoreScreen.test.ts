import { createTestNavigation } from '../../app/navigation/testing';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { Iot } from '../../platform/native/Iot';
import { systemServices } from '../../platform/systemServices';
import { VitalityScoreScreen } from './VitalityScoreScreen';

const mockQuery = jest.fn();
jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onGetUserPaiStatisticData(...request: unknown[]) {
      mockQuery(...request);
    }
  },
}));

const { devicesManager } = Iot;
const presence = ConnectDevicePresence.getInstance();
const settled = () => jest.advanceTimersByTimeAsync(0);

beforeEach(() => {
  jest.useFakeTimers();
  presence.accountDeviceLists = [{ mac: 'aa:bb' } as never];
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'getParamSetting').mockResolvedValue(['01', '00']);
});
afterEach(() => jest.useRealTimers());

function openPage() {
  const page = new VitalityScoreScreen(createTestNavigation({ connectedMac: 'aa:bb', pid: '' }));
  page.onMount();
  return page;
}

it.each([
  [
    'measures all day',
    () => jest.mocked(devicesManager.getParamSetting).mockResolvedValue(['01', '01']),
    false,
    true,
  ],
  ['does not', () => {}, true, false],
  [
    'tells of something else',
    () => jest.mocked(devicesManager.getParamSetting).mockResolvedValue(['02', '01']),
    true,
    false,
  ],
  ['is away', () => jest.mocked(devicesManager.isDeviceConnect).mockResolvedValue(false), true, false],
  [
    'does not exist',
    () => {
      presence.accountDeviceLists = [];
    },
    false,
    false,
  ],
])('with a watch that %s', async (_, arrange, isShowTopTips, isShowData) => {
  arrange();
  const page = openPage();
  await settled();
  expect(page.state).toMatchObject({ isShowTopTips, isShowData, showLoading: false });
  page.onUnmount();
});

it('lets the watch measure all day, and waits no longer than it must for one that is silent', async () => {
  jest.mocked(devicesManager.getParamSetting).mockReturnValue(new Promise(() => {}));
  const turnOn = jest.spyOn(devicesManager, 'healthFunction').mockResolvedValue(undefined);
  const page = openPage();
  await settled();
  expect(page.state.showLoading).toBe(true);
  await jest.advanceTimersByTimeAsync(8000);
  expect(page.state).toMatchObject({ showLoading: false, isShowTopTips: false });
  await jest.advanceTimersByTimeAsync(22_000);
  expect(page.state.isShowTopTips).toBe(true);
  await page._onSetHeartRateDetection();
  expect(turnOn).toHaveBeenCalledWith('aa:bb', 'heartRateDetect', true, '');
  expect(page.state.isShowTopTips).toBe(false);
  page.onUnmount();
});

it('asks for nothing while a slow phone and a slow watch have still to answer, one after the other', async () => {
  const slow = async <Answer>(answer: Answer) => {
    await new Promise((resolve) => setTimeout(resolve, 14_000));
    return answer;
  };
  jest.mocked(devicesManager.isDeviceConnect).mockImplementation(() => slow(true));
  jest.mocked(devicesManager.getParamSetting).mockImplementation(() => slow(['01', '01']));
  const page = openPage();
  await jest.advanceTimersByTimeAsync(27_000);
  expect(page.state.isShowTopTips).toBe(false);
  await jest.advanceTimersByTimeAsync(3000);
  expect(page.state).toMatchObject({ isShowTopTips: false, isShowData: true });
  page.onUnmount();
});

it('shows the points that the watch has told before the cloud answers', () => {
  const score = {
    connectedMac: 'aa:bb',
    pid: '',
    todayVitalityProps: { currentValue: 9000, lowValue: 4000 },
  };
  const page = new VitalityScoreScreen(createTestNavigation(score));
  expect(page.today).toMatchObject({ total: 9, low: 4 });
  expect(openPage().today).toBeUndefined();
});

it('requests the score again when the network returns after a failed request', async () => {
  const onNetworkReturn = jest.spyOn(systemServices, 'onBackOnline');
  mockQuery.mockClear();
  mockQuery.mockImplementationOnce((_query, _onSuccess, onFailure) => onFailure(new Error('offline')));
  mockQuery.mockImplementationOnce((_query, onSuccess) => onSuccess({ code: 2000 }));
  const page = openPage();
  await jest.advanceTimersByTimeAsync(600);
  expect(page.state.isWaiting).toBe(false);
  expect(page.state.figures).toBeUndefined();
  onNetworkReturn.mock.lastCall?.[0]();
  await settled();
  expect(page.state.figures).toBeDefined();
  onNetworkReturn.mock.lastCall?.[0]();
  expect(mockQuery).toHaveBeenCalledTimes(2);
  page.onUnmount();
});
