import { createTestNavigation } from '../../app/navigation/testing';
import { CycleSettingScreen } from './CycleSettingScreen';
import { dayToWatchDate, defaultCycleConfig } from './cycleConfig';
import { dateToEpochDay, epochDayToDate } from './epochDays';
import { loadMarks, saveMarks } from './storedMarks';
import { createLoginInfo, FakeEnvironment, FakeWatch } from './testing';

const advanceTime = (ms = 100) => jest.advanceTimersByTimeAsync(ms);

let userId = 200;

function openSetup() {
  const environment = new FakeEnvironment();
  const watch = new FakeWatch();
  environment.watches.aa = watch;
  watch.config = defaultCycleConfig;
  const onCycleConfigChange = jest.fn();
  const navigation = createTestNavigation({
    mac: 'aa',
    loginInfo: createLoginInfo(userId),
    isFirstUse: true,
    recentDate: '2026-05-20',
    period: 5,
    cycle: 28,
    isPredictionSwitchOpen: false,
    onCycleConfigChange,
  });
  const screen = new CycleSettingScreen(navigation as never);
  screen.onMount();
  return { environment, watch, navigation, screen, onCycleConfigChange };
}

beforeEach(() => void userId++);
beforeEach(() => void jest.useFakeTimers({ now: new Date(2026, 4, 20, 12) }));

it('sends the settings once after "Get started", and stays open if the watch rejects them', async () => {
  const { environment, watch, navigation, screen, onCycleConfigChange } = openSetup();
  screen.selectDay('2026-05-11');
  screen._onCycleItemClick('period');
  screen._onChangeValue('6');
  screen._onSwitchChange(true);
  await advanceTime();
  expect([watch.config, environment.uploads]).toEqual([defaultCycleConfig, []]);

  watch.behaviour = 'rejects';
  await Promise.all([screen._updateAllConfigToWatch(), advanceTime()]);
  expect(navigation.replace).not.toHaveBeenCalled();

  watch.behaviour = 'accepts';
  void screen._updateAllConfigToWatch();
  void screen._updateAllConfigToWatch();
  await advanceTime();
  const start = new Date(2026, 4, 11);
  expect(watch.config).toEqual({
    ...defaultCycleConfig,
    isPredictionOpen: true,
    period: 6,
    cycleStartDate: dayToWatchDate(dateToEpochDay(start)),
  });
  expect(environment.uploads.at(-1)).toMatchObject({
    femaleRecentTime: String(start.getTime()),
    femaleEndTime: String(new Date(2026, 4, 16).getTime()),
    femalePeriod: '6',
    femaleCycle: '28',
  });
  expect(navigation.replace.mock.calls).toEqual([
    ['femaleHealthScreen', expect.objectContaining({ connectedMac: 'aa', isCycleSettingPush: true })],
  ]);
  expect(onCycleConfigChange).toHaveBeenCalledTimes(1);
});

const getMayDay = (day: number) => dateToEpochDay(new Date(2026, 4, day));
const lastPeriod = { startDate: getMayDay(1), endDate: getMayDay(5) };

it.each([
  ['the suggested day', undefined, [lastPeriod]],
  ['a day too close to the last period', '2026-05-10', [lastPeriod]],
  ['a day in the future', '2026-05-21', [lastPeriod]],
  ['a new first day', '2026-05-11', [lastPeriod, { startDate: getMayDay(11), endDate: getMayDay(15) }]],
])('uses the right first day when a second watch is set up with %s', async (_, selectedDay, marks) => {
  await saveMarks(userId, [lastPeriod]);
  const { environment, screen } = openSetup();
  await advanceTime();
  expect(screen.state.recentDate).toBe('2026-05-01');
  if (selectedDay) screen.selectDay(selectedDay);
  await Promise.all([screen._updateAllConfigToWatch(), advanceTime()]);
  expect(await loadMarks(userId)).toEqual(marks);
  const firstDay = epochDayToDate(marks.at(-1)?.startDate ?? 0);
  expect(environment.uploads.at(-1)?.femaleRecentTime).toBe(String(firstDay.getTime()));
});

it('uploads nothing if the watch rejects the setup', async () => {
  const { environment, watch, screen } = openSetup();
  await advanceTime();
  jest.spyOn(watch, 'write').mockRejectedValue(new Error());
  await Promise.all([screen._updateAllConfigToWatch(), advanceTime()]);
  expect(environment.uploads).toEqual([]);
});

it('notifies the home screen of the setup even after the setup screen is closed', async () => {
  const { watch, navigation, screen, onCycleConfigChange } = openSetup();
  await advanceTime();
  watch.getDelayMs = () => 3000;
  void screen._updateAllConfigToWatch();
  expect(screen.state.isSavingSetup).toBe(true);
  screen.onUnmount();
  await advanceTime(10_000);
  expect(onCycleConfigChange).toHaveBeenCalledTimes(1);
  expect(navigation.replace).not.toHaveBeenCalled();
});
