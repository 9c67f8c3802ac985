import { createTestNavigation } from '../../app/navigation/testing';
import { onToast } from '../../app/widgets/testing';
import { mockRequest } from '../../cloud/testing';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { mockNetwork } from '../testing';
import { VitalityScoreScreen } from './VitalityScoreScreen';

jest.mock('../../cloud/VmWatchFetchAccess');
const requestScores = mockRequest('_onGetUserPaiStatisticData', () => new Promise(() => {}));

const { devicesManager } = Iot;
const presence = ConnectDevicePresence.getInstance();
const waitForUpdates = () => jest.advanceTimersByTimeAsync(0);

beforeEach(() => {
  jest.useFakeTimers();
  presence.accountDeviceLists = [{ mac: 'aa:bb' } as never];
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'getParamSetting').mockResolvedValue(['01', '00']);
});
afterEach(() => jest.useRealTimers());

function openScreen() {
  const model = new VitalityScoreScreen(createTestNavigation({ connectedMac: 'aa:bb', pid: '' }));
  model.onMount();
  return model;
}

it.each([
  [
    'continuous monitoring is turned on',
    () => jest.mocked(devicesManager.getParamSetting).mockResolvedValue(['01', '01']),
    false,
    true,
  ],
  ['continuous monitoring is turned off', () => {}, true, false],
  [
    'the watch responds with another setting',
    () => jest.mocked(devicesManager.getParamSetting).mockResolvedValue(['02', '01']),
    true,
    false,
  ],
  [
    'the watch is not connected',
    () => jest.mocked(devicesManager.isDeviceConnect).mockResolvedValue(false),
    true,
    false,
  ],
  [
    'the account has no watch',
    () => {
      presence.accountDeviceLists = [];
    },
    false,
    false,
  ],
])(
  "decides whether to ask for continuous monitoring and whether to show today's score if %s",
  async (_, setUpWatch, isShowTopTips, isShowData) => {
    setUpWatch();
    const model = openScreen();
    await waitForUpdates();
    expect(model.state).toMatchObject({ isShowTopTips, isShowData, showLoading: false });
    model.onUnmount();
  },
);

it('turns on continuous monitoring, and stops waiting for a watch that does not respond', async () => {
  jest.mocked(devicesManager.getParamSetting).mockReturnValue(new Promise(() => {}));
  const enableMonitoring = jest.spyOn(devicesManager, 'healthFunction').mockResolvedValue(undefined);
  const model = openScreen();
  await waitForUpdates();
  expect(model.state.showLoading).toBe(true);
  await jest.advanceTimersByTimeAsync(8000);
  expect(model.state).toMatchObject({ showLoading: false, isShowTopTips: true });
  await model._onSetHeartRateDetection();
  expect(enableMonitoring).toHaveBeenCalledWith('aa:bb', 'heartRateDetect', true, '');
  expect(model.state.isShowTopTips).toBe(false);
  model.onUnmount();
});

it.each<[string, () => Promise<unknown>]>([
  ['rejects', () => Promise.reject(new Error('busy'))],
  ['does not respond to', () => new Promise(() => {})],
])('shows an error if the watch %s the request to turn on monitoring', async (_, respond) => {
  jest.spyOn(devicesManager, 'healthFunction').mockImplementation(respond);
  const toasts: string[] = [];
  onToast((text) => toasts.push(text));
  const model = openScreen();
  await waitForUpdates();
  void model._onSetHeartRateDetection();
  await jest.advanceTimersByTimeAsync(15_000);
  expect(toasts).toEqual(['Turning on 24/7 monitoring failed']);
  expect(model.state.isShowTopTips).toBe(true);
  model.onUnmount();
});

it('asks the watch whether monitoring is on as soon as it connects', async () => {
  jest.mocked(devicesManager.isDeviceConnect).mockResolvedValue(false);
  jest.mocked(devicesManager.getParamSetting).mockResolvedValue(['01', '01']);
  const model = openScreen();
  await waitForUpdates();
  expect(model.state).toMatchObject({ isShowTopTips: true, isShowData: false });
  jest.mocked(devicesManager.isDeviceConnect).mockResolvedValue(true);
  appEvents.emit('ConnectEvent', { mac: 'AA:BB', connected: true });
  await waitForUpdates();
  expect(model.state).toMatchObject({ isShowTopTips: false, isShowData: true });
  model.onUnmount();
});

it('shows the score from the watch before the cloud responds', () => {
  const params = {
    connectedMac: 'aa:bb',
    pid: '',
    todayVitalityProps: { currentValue: 9000, lowValue: 4000 },
  };
  const model = new VitalityScoreScreen(createTestNavigation(params));
  expect(model.todayScore).toMatchObject({ total: 9, low: 4 });
  expect(openScreen().todayScore).toBeUndefined();
});

it("updates the scores after an upload, and today's score when the watch sends it", async () => {
  const updateScores = async (update: () => void) => {
    update();
    await waitForUpdates();
    return [model.state.summary?.total, model.todayScore?.total];
  };
  requestScores.mockResolvedValueOnce({ total: { totalPai: 9000 } });
  const model = openScreen();
  await jest.advanceTimersByTimeAsync(600);
  requestScores.mockResolvedValue({ total: { totalPai: 12_000 } });
  expect(await updateScores(() => appEvents.emit('RecordsUploaded'))).toEqual([12, undefined]);
  const score = { currentValue: 2000, timeStamp: Date.now() / 1000 };
  expect(await updateScores(() => appEvents.emit('VitalityScoreReceived', score))).toEqual([14, 2]);
  model.onUnmount();
});

it('requests the score again when the network returns after or during a failed request', async () => {
  const returnNetwork = mockNetwork();
  requestScores.mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce(undefined);
  const model = openScreen();
  await jest.advanceTimersByTimeAsync(600);
  expect(model.state.isLoading).toBe(false);
  expect(model.state.summary).toBeUndefined();
  returnNetwork();
  await waitForUpdates();
  expect(model.state.summary).toBeDefined();
  model.onUnmount();

  requestScores
    .mockReturnValueOnce(new Promise((_, reject) => setTimeout(reject, 15_000, new Error())))
    .mockResolvedValueOnce(undefined);
  const secondModel = openScreen();
  await jest.advanceTimersByTimeAsync(600);
  returnNetwork();
  await jest.advanceTimersByTimeAsync(15_000);
  expect(secondModel.state.summary).toBeDefined();
  secondModel.onUnmount();
});
