/*
 * Taps cards through `CardNavigation` without drawing them, on a test home whose other parts are
 * mocks. `tapper` prepares the connection and whether a card still waits for its data, and its
 * `tap` returns the name and params of the screen that was opened last. The tests then compare
 * these with the state they have set on the home.
 */
import { toastShort } from '../app/widgets/toast';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { CardNavigation } from './cardNavigation';
import { HomeClickType } from './HomeClickType';
import { mockedParts, testHome, testLogin } from './testing';

jest.mock('../app/widgets/toast', () => ({ toastShort: jest.fn() }));

const base = { loginInfo: testLogin, connectedMac: 'aa:bb' };

function tapper({ isConnected = true, isAwaited = false } = {}) {
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(isConnected);
  const home = testHome();
  const parts = mockedParts();
  parts.queries.isAwaited.mockReturnValue(isAwaited);
  const cards = new CardNavigation(home, parts);
  // `_onHomeClick` isn't awaited, so the two empty awaits give its promises, such as the check of
  // the connection, time to settle. Earlier calls aren't cleared: undefined proves that nothing
  // opened only for the first tap of a test.
  const tap = async (clickType: HomeClickType) => {
    cards._onHomeClick(clickType);
    await Promise.resolve();
    await Promise.resolve();
    return home.navigation.navigate.mock.lastCall;
  };
  return { home, parts, tap };
}

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  // The mock of the toast is shared by the tests, and one of them counts its calls.
  jest.mocked(toastShort).mockClear();
});

it('hands each page the newest record of its card', async () => {
  const { home, tap } = tapper();
  home.setState({
    exerciseHistoryData: [{ start: 1 } as never],
    lastStressData: { time: 2 },
    areGoalsKnown: true,
  });
  const { SportClickType, StressClickType, TodayTargetClickType } = HomeClickType;
  expect(await tap(SportClickType)).toEqual([
    'historyDataScreen',
    { ...base, userCode: expect.any(String), vmCode: expect.any(String), latestDate: 1 },
  ]);
  expect(await tap(StressClickType)).toEqual(['statisticsStressScreen', { ...base, latestDate: 2 }]);
  expect(await tap(TodayTargetClickType)).toEqual([
    'todayTargetStatisticScreen',
    { mac: 'aa:bb', targetData: home.state.todayTargetValue },
  ]);
});

it('lets a page follow its card, which does not know yet what it will show', async () => {
  const { home, parts, tap } = tapper({ isAwaited: true });
  let answer = () => {};
  // Keeps the answer pending until the test calls `answer`, so the page opens while its card is
  // still waiting.
  parts.queries.whenAnswered.mockReturnValue(new Promise((resolve) => (answer = () => resolve())));
  const [, params] = (await tap(HomeClickType.StressClickType)) ?? [];
  expect(params).toMatchObject({ latestDate: undefined });
  // The state has to change before `answer()`, because the params are completed from what the home
  // holds once the query is answered: the new watch and time 2.
  home.setState({ cardWatch: 'cc:dd', lastStressData: { time: 2 } });
  answer();
  const known = { loginInfo: testLogin, connectedMac: 'cc:dd', latestDate: 2 };
  expect(await (params as { paramsPromise: Promise<object> }).paramsPromise).toEqual(known);

  const [, today] = (await tap(HomeClickType.TodayTargetClickType)) ?? [];
  const todayTargetValue = { ...home.state.todayTargetValue, standTime: 3 };
  // The goals don't wait for a query here. Their promise resolves when the state says that they
  // are known.
  home.setState({ todayTargetValue, areGoalsKnown: true });
  expect(await (today as { whenGoalsKnown: Promise<object> }).whenGoalsKnown).toEqual(todayTargetValue);
});

it('opens the cycle pages only with the watch at hand', async () => {
  const { tap } = tapper({ isConnected: false });
  expect(await tap(HomeClickType.CycleClickType)).toBeUndefined();
  expect(toastShort).toHaveBeenCalledTimes(1);
});

it('lets the user set up his cycle once, and reloads the card after the cycle pages', async () => {
  // Fakes the delay before the reload. Promises still settle by themselves, so `tap` works as
  // before.
  jest.useFakeTimers();
  const { parts, tap } = tapper();
  parts.upkeep.isFirstUseFemaleHealth = true;
  const [setUp, setUpParams] = (await tap(HomeClickType.CycleClickType)) ?? [];
  expect(setUp).toBe('cycleSettingScreen');
  (setUpParams as { onCycleConfigChange(): void }).onCycleConfigChange();

  const [page, params] = (await tap(HomeClickType.CycleClickType)) ?? [];
  expect(page).toBe('femaleHealthScreen');
  (params as { cycleCallback(): void }).cycleCallback();
  // The callback must not reload at once. The request for the `cycle` card follows within a
  // second, and exactly once.
  expect(parts.queries.refresh).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1000);
  expect(parts.queries.refresh.mock.calls).toEqual([[['cycle']]]);
  jest.useRealTimers();
});
