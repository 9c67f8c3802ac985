import { createTestNavigation } from '../../app/navigation/testing';
import { toastShort } from '../../app/widgets/toast';
import { CloudFailure } from '../../cloud/http';
import type { LoginInfo } from '../../cloud/loginInfo';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { Strings } from '../../i18n/lookup';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import {
  createFaceRecord,
  FIRST_MODEL_WATCH,
  SECOND_MODEL_WATCH,
  testDynamics,
  waitForUpdates,
} from '../testing';
import { type DailParams, DailScreen } from './DailScreen';

jest.mock('../../cloud/VmWatchFetchAccess');
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn(), toastHidden: jest.fn() }));

const getAllDials = mockRequest('_onGetAllDials', () => ({
  list: [
    createFaceRecord(1, { style: 'Sport' }),
    createFaceRecord(2, { style: 'Art' }),
    createFaceRecord(3, { style: 'Sport' }),
  ],
}));
mockRequest('_onGetCustomDial', () => ({ list: [] }));
const getDialBatch = mockRequest('_onGetDialBatch', () => [createFaceRecord(21), createFaceRecord(22)]);

beforeEach(() => {
  jest.mocked(toastShort).mockClear();
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  const list = { totalDial: 2, selectDial: 0, supportMaxDialsNum: 8, ids: ['22', '21'] };
  jest.spyOn(Iot.devicesManager, 'commandDialsOrder').mockResolvedValue(list);
  jest.spyOn(Iot.devicesManager, 'getDialChangeData').mockRejectedValue({ code: '10' });
});

async function openScreen(watch: typeof FIRST_MODEL_WATCH | typeof SECOND_MODEL_WATCH) {
  const callback = jest.fn();
  const loginInfo = {} as LoginInfo;
  const navigation = createTestNavigation<DailParams>({ ...watch, userId: '7', loginInfo, callback });
  const screen = new DailScreen(navigation, testDynamics);
  screen.onMount();
  await waitForUpdates();
  return { screen, navigation, callback };
}

it("groups the store by style, and returns the watch's faces in their order when it closes", async () => {
  const { screen, callback } = await openScreen(SECOND_MODEL_WATCH);
  const sections = screen.state.sections?.map(({ title, data }) => [title, ...data.map(({ id }) => id)]);
  expect(sections).toEqual([
    ['Sport', '1', '3'],
    ['Art', '2'],
  ]);
  screen.onUnmount();
  expect(callback.mock.calls[0]?.[0]?.map(({ id }: { id: string }) => id)).toEqual(['22', '21']);
});

it('opens without a connection to the first watch model', async () => {
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(false);
  const { screen } = await openScreen(FIRST_MODEL_WATCH);
  expect([screen.state.sections?.length, screen.watchFaces.state.faces.length]).toEqual([2, 4]);
  expect(toastShort).not.toHaveBeenCalled();
});

it("shows an error if the cloud doesn't know a watch face on the watch", async () => {
  getDialBatch.mockResolvedValueOnce([createFaceRecord(21)]);
  const { screen, callback } = await openScreen(SECOND_MODEL_WATCH);
  expect(toastShort).toHaveBeenCalledWith(Strings('network_error'));
  expect(getAllDials).not.toHaveBeenCalled();
  expect(screen.state).toMatchObject({ sections: undefined, showLoading: false });
  screen.onUnmount();
  expect(callback).toHaveBeenCalledWith(undefined);
});

it('loads automatically once the second watch model is connected', async () => {
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValueOnce(false);
  const { screen } = await openScreen(SECOND_MODEL_WATCH);
  expect(screen.state).toMatchObject({ errorKey: 'connect_device_tip', sections: undefined });
  appEvents.emit('ConnectEvent', { mac: SECOND_MODEL_WATCH.mac, connected: true });
  await waitForUpdates();
  expect(screen.state).toMatchObject({ errorKey: undefined, sections: [{}, {}] });
});

it("shows an error if the watch doesn't respond, and can then load again", async () => {
  jest.mocked(Iot.devicesManager.commandDialsOrder).mockReturnValueOnce(new Promise(() => {}));
  jest.useFakeTimers();
  const openPromise = openScreen(SECOND_MODEL_WATCH);
  await jest.advanceTimersByTimeAsync(14_000);
  const { screen } = await openPromise;
  expect(screen.state.showLoading).toBe(true);
  await jest.advanceTimersByTimeAsync(2000);
  jest.useRealTimers();
  expect(screen.state).toMatchObject({ errorKey: 'device_gallery_error', showLoading: false });
  await screen.loadStore();
  expect(screen.state).toMatchObject({ errorKey: undefined, sections: [{}, {}] });
});

it.each([
  [1004, 'accountExpired', 1],
  [500, undefined, 0],
] as const)(
  'ends the session only if the store responds with 1004: %i',
  async (code, text, navigateCount) => {
    jest.spyOn(Iot.devicesManager, 'disConnectAllDevice').mockResolvedValue(undefined);
    jest.spyOn(Iot.devicesManager, 'onDestory').mockResolvedValue(undefined);
    getAllDials.mockRejectedValueOnce(new CloudFailure({ code, message: 'not now' }));
    const { screen, navigation } = await openScreen(FIRST_MODEL_WATCH);
    expect(navigation.navigate).toHaveBeenCalledTimes(navigateCount);
    expect(toastShort).toHaveBeenCalledWith(text ? Strings(text) : 'not now');
    expect(screen.state).toMatchObject({ sections: [], isStoreUnavailable: true });
    startUserSession();
    await screen.loadStore();
    expect(screen.state).toMatchObject({ sections: [{}, {}], isStoreUnavailable: false });
  },
);
