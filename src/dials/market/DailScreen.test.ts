/*
 * Tests the screen object without rendering it: `open` creates and mounts it, and the tests then
 * read its state, its toasts and what it hands to the callback. The cloud and the watch are
 * mocked. `beforeEach` sets up a connected watch and a cloud that answers, and a test overrides
 * single answers to cause a failure. Several overrides apply to one call only, so that a second
 * attempt succeeds.
 */
import { createTestNavigation } from '../../app/navigation/testing';
import { toastShort } from '../../app/widgets/toast';
import { callCloud } from '../../cloud/callCloud';
import { CloudFailure } from '../../cloud/http';
import type { LoginInfo } from '../../cloud/loginInfo';
import { Strings } from '../../i18n/lookup';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { cloudWith, FIRST, faceRecord, look, SECOND, settle } from '../testing';
import { type DailParams, DailScreen } from './DailScreen';

// Only `callCloud` is replaced; the module's other functions stay real.
jest.mock('../../cloud/callCloud', () => ({
  ...jest.requireActual('../../cloud/callCloud'),
  callCloud: jest.fn(),
}));
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn(), toastHidden: jest.fn() }));

/**
 * The two "Sport" faces are apart on purpose: a test expects them in one section, placed by the
 * first of them.
 */
const all = jest.fn(() => ({
  list: [
    faceRecord(1, { style: 'Sport' }),
    faceRecord(2, { style: 'Art' }),
    faceRecord(3, { style: 'Sport' }),
  ],
}));
/**
 * The reverse of the order in which the watch lists its IDs, so a test can tell whose order the
 * screen keeps.
 */
const batch = jest.fn(() => [faceRecord(21), faceRecord(22)]);

beforeEach(() => {
  // Clearing removes the recorded calls, which would otherwise count in the next test, but keeps
  // the implementation.
  jest.mocked(toastShort).mockClear();
  all.mockClear();
  jest
    .mocked(callCloud)
    .mockImplementation(cloudWith({ _onGetAllDials: all, _onGetDialBatch: batch }) as never);
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  const list = { totalDial: 2, selectDial: 0, supportMaxDialsNum: 8, ids: ['22', '21'] };
  jest.spyOn(Iot.devicesManager, 'commandDialsOrder').mockResolvedValue(list);
  jest.spyOn(Iot.devicesManager, 'getDialChangeData').mockRejectedValue({ code: '10' });
});

/**
 * Mounts the screen by hand and lets the pending work settle, so a test normally sees the result
 * of the first load.
 */
async function open(watch: typeof FIRST | typeof SECOND) {
  const callback = jest.fn();
  const loginInfo = {} as LoginInfo;
  const navigation = createTestNavigation<DailParams>({ ...watch, userId: '7', loginInfo, callback });
  const screen = new DailScreen(navigation, look);
  screen.onMount();
  await settle();
  return { screen, navigation, callback };
}

it('hands the faces of the watch back, in its order, and shows the market by styles', async () => {
  const { screen, callback } = await open(SECOND);
  const styles = screen.state.styles?.map(({ title, data }) => [title, ...data.map(({ id }) => id)]);
  expect(styles).toEqual([
    ['Sport', '1', '3'],
    ['Art', '2'],
  ]);
  // The callback is checked after unmounting, when the faces have been handed back.
  screen.onUnmount();
  expect(callback.mock.calls[0]?.[0]?.map(({ id }: { id: string }) => id)).toEqual(['22', '21']);
});

it('opens without the first model, which has the same faces for everybody', async () => {
  // Applies to every call, so the watch stays disconnected. The four built-in faces are there
  // nevertheless.
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(false);
  const { screen } = await open(FIRST);
  expect([screen.state.styles?.length, screen.faces.state.faces.length]).toEqual([2, 4]);
  expect(toastShort).not.toHaveBeenCalled();
});

it('gives up when the cloud does not know a face of the watch', async () => {
  // Face 22 is missing from the answer, although the watch lists it. The market is then not
  // requested at all, and the callback gets undefined instead of an incomplete list.
  batch.mockReturnValueOnce([faceRecord(21)]);
  const { screen, callback } = await open(SECOND);
  expect(toastShort).toHaveBeenCalledWith(Strings('network_error'));
  expect(all).not.toHaveBeenCalled();
  expect(screen.state).toMatchObject({ styles: undefined, showLoading: false });
  screen.onUnmount();
  expect(callback).toHaveBeenCalledWith(undefined);
});

it('waits for the second model, and goes on by itself once it is connected', async () => {
  // Only the first check fails. The one after the `ConnectEvent` gets the default answer, true.
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValueOnce(false);
  const { screen } = await open(SECOND);
  expect(screen.state).toMatchObject({ problem: 'connect_device_tip', styles: undefined });
  appEvents.emit('ConnectEvent', { mac: SECOND.mac, connected: true });
  await settle();
  expect(screen.state).toMatchObject({ problem: undefined, styles: [{}, {}] });
});

it('shows that it loads until a silent watch has had its time, and can then be asked again', async () => {
  // This promise never settles, so only a time limit can end the loading.
  jest.mocked(Iot.devicesManager.commandDialsOrder).mockReturnValueOnce(new Promise(() => {}));
  // The fake clock has to be in place before the screen opens, or its timers would run in real
  // time.
  jest.useFakeTimers();
  const opened = open(SECOND);
  await jest.advanceTimersByTimeAsync(14_000);
  const { screen } = await opened;
  expect(screen.state.showLoading).toBe(true);
  // Makes 16 seconds in total. The screen still loads after 14, so the limit lies between the two.
  await jest.advanceTimersByTimeAsync(2000);
  jest.useRealTimers();
  expect(screen.state).toMatchObject({ problem: 'device_gallery_error', showLoading: false });
  // The silent answer was used up by the first attempt, so this one gets the default list.
  await screen.build();
  expect(screen.state).toMatchObject({ problem: undefined, styles: [{}, {}] });
});

it('asks a watch again that has come back while the market was loading', async () => {
  // The first connection check hangs, so the first attempt can't finish by itself.
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockReturnValueOnce(new Promise(() => {}));
  jest.useFakeTimers();
  const opened = open(SECOND);
  await jest.advanceTimersByTimeAsync(12_000);
  const { screen } = await opened;
  appEvents.emit('ConnectEvent', { mac: SECOND.mac, connected: true });
  // Also reaches 16 seconds, when the silent watch above had been given up. Here the event at 12
  // seconds has led to a new attempt, and no problem may remain from the first.
  await jest.advanceTimersByTimeAsync(4000);
  jest.useRealTimers();
  expect(screen.state).toMatchObject({ problem: undefined, styles: [{}, {}], showLoading: false });
});

// Each row has the code, the key of the expected toast, and how often the screen navigates away.
// Without a key, the message of the failure is expected.
it.each([
  [1004, 'accountExpired', 1],
  [500, undefined, 0],
] as const)(
  'ends the session when the market answers %i, or goes on without it',
  async (code, text, ends) => {
    // Replaces calls to the native module, which the row that ends the session could otherwise
    // reach.
    jest.spyOn(Iot.devicesManager, 'disConnectAllDevice').mockResolvedValue(undefined);
    jest.spyOn(Iot.devicesManager, 'onDestory').mockResolvedValue(undefined);
    all.mockImplementationOnce(() => {
      throw new CloudFailure({ code, message: 'not now' });
    });
    const { screen, navigation } = await open(FIRST);
    expect(navigation.navigate).toHaveBeenCalledTimes(ends);
    expect(toastShort).toHaveBeenCalledWith(text ? Strings(text) : 'not now');
    // A failed market leaves an empty list and sets `isMarketMissing`, whereas `styles` stays
    // undefined when the watch is the problem.
    expect(screen.state).toMatchObject({ styles: [], isMarketMissing: true });
    // The failure was set for one call, so loading again fills the styles and resets the flag.
    await screen.build();
    expect(screen.state).toMatchObject({ styles: [{}, {}], isMarketMissing: false });
  },
);
