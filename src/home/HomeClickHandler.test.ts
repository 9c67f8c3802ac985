/*
 * Tests which screen a tap on the home tab opens, and with which params. Each test builds a
 * handler on a test home screen with mocked services, changes the state of that screen, and looks
 * at the latest navigation call. Callbacks and promises found in the params are then used as the
 * opened screen would use them.
 */
import { toastShort } from '../app/widgets/toast';
import { ConnectDevicePresence } from '../device/ConnectDevicePresence';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { HomeClickHandler } from './HomeClickHandler';
import { HomeClickType } from './HomeClickType';
import { cardDataTypes, RecordType } from './records/cardDataTypes';
import { createMockServices, createTestHomeScreen, testLoginInfo } from './testing';

jest.mock('../app/widgets/toast', () => ({ toastShort: jest.fn() }));

const commonParams = { loginInfo: testLoginInfo, connectedMac: 'aa:bb' };

function createClickHandler({ isConnected = true } = {}) {
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(isConnected);
  const homeScreen = createTestHomeScreen();
  // Marks the data of all cards as loaded, so that params are final at once. A test of a loading
  // card has to change the state back.
  homeScreen.finishLoading(cardDataTypes);
  const services = createMockServices();
  const clickHandler = new HomeClickHandler(homeScreen, services);
  const click = async (clickType: HomeClickType) => {
    clickHandler._onHomeClick(clickType);
    // `_onHomeClick` doesn't return the promise of the cycle path. The `catch` on its connection
    // check takes one microtask and the `await` another, so two are needed before the navigation
    // call can be seen.
    await Promise.resolve();
    await Promise.resolve();
    return homeScreen.navigation.navigate.mock.lastCall;
  };
  return { homeScreen, services, click };
}

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  // The mock is created once for the whole file, so its calls would otherwise add up across tests.
  jest.mocked(toastShort).mockClear();
});

it('opens each screen at the newest record of its card', async () => {
  const { homeScreen, click } = createClickHandler();
  homeScreen.setState({
    exerciseHistoryData: [{ start: 1 } as never],
    lastStressData: { time: 2 },
    areGoalsLoaded: true,
  });
  const { SportClickType, StressClickType, TodayTargetClickType } = HomeClickType;
  expect(await click(SportClickType)).toEqual([
    'historyDataScreen',
    { ...commonParams, userCode: expect.any(String), vmCode: expect.any(String), latestDate: 1 },
  ]);
  expect(await click(StressClickType)).toEqual([
    'statisticsStressScreen',
    { ...commonParams, latestDate: 2 },
  ]);
  // The goals are loaded, so `goalsPromise` is undefined, which `toEqual` treats like a missing
  // property.
  expect(await click(TodayTargetClickType)).toEqual([
    'todayTargetStatisticScreen',
    { mac: 'aa:bb', targetData: homeScreen.state.todayTargetValue },
  ]);
});

it('opens a screen whose card is still loading, and passes the final params once they are known', async () => {
  const { homeScreen, click } = createClickHandler();
  homeScreen.setState({ cardWatchMac: undefined, loadingCardData: new Set([RecordType.stress]) });
  const [, params] = (await click(HomeClickType.StressClickType)) ?? [];
  expect(params).toMatchObject({ latestDate: undefined });
  // The watch alone isn't enough, because stress is still in `loadingCardData`. Only
  // `finishLoading` completes the condition, and the params are then built anew with `cc:dd` and
  // 2.
  homeScreen.setState({ cardWatchMac: 'cc:dd' });
  homeScreen.setState({ lastStressData: { time: 2 } });
  homeScreen.finishLoading([RecordType.stress]);
  const loadedParams = { loginInfo: testLoginInfo, connectedMac: 'cc:dd', latestDate: 2 };
  expect(await (params as { paramsPromise: Promise<object> }).paramsPromise).toEqual(loadedParams);

  const [, todayParams] = (await click(HomeClickType.TodayTargetClickType)) ?? [];
  const todayTargetValue = { ...homeScreen.state.todayTargetValue, standTime: 3 };
  homeScreen.setState({ todayTargetValue, areGoalsLoaded: true });
  expect(await (todayParams as { goalsPromise: Promise<object> }).goalsPromise).toEqual(todayTargetValue);
});

it('opens the cycle screens only if the watch is connected', async () => {
  const { click } = createClickHandler({ isConnected: false });
  expect(await click(HomeClickType.CycleClickType)).toBeUndefined();
  expect(toastShort).toHaveBeenCalledTimes(1);
});

it('opens the cycle setup until it is done, and reloads the card after the cycle screens are closed', async () => {
  jest.useFakeTimers();
  const { services, click } = createClickHandler();
  ConnectDevicePresence.getInstance().currentMac = 'aa:bb';
  // Plays the part of the stored setup state. The second tap reaches the calendar only if the
  // setup callback has passed on the same MAC address that was checked before.
  const unconfiguredMacs = new Set(['aa:bb']);
  const { isFirstUseFemaleHealth, onCycleSetUp } = services.cycleCardSync;
  isFirstUseFemaleHealth.mockImplementation((mac) => unconfiguredMacs.has(mac));
  onCycleSetUp.mockImplementation((mac) => void unconfiguredMacs.delete(mac));
  const [setupRoute, setUpParams] = (await click(HomeClickType.CycleClickType)) ?? [];
  expect(setupRoute).toBe('cycleSettingScreen');
  (setUpParams as { onCycleConfigChange(): void }).onCycleConfigChange();

  const [route, params] = (await click(HomeClickType.CycleClickType)) ?? [];
  expect(route).toBe('femaleHealthScreen');
  (params as { cycleCallback(): void }).cycleCallback();
  expect(services.cardQueries.refreshCards).not.toHaveBeenCalled();
  // Matches the reload delay of the handler. The check before it shows that the card isn't
  // reloaded immediately.
  jest.advanceTimersByTime(1000);
  expect(services.cardQueries.refreshCards.mock.calls).toEqual([[['cycle']]]);
  jest.useRealTimers();
});
