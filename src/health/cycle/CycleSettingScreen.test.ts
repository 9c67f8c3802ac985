import { createTestNavigation } from '../../app/navigation/testing';
import { CycleSettingScreen } from './CycleSettingScreen';
import { unsetCycle, watchDate } from './cycleConfig';
import { dateToDay, dayToDate } from './days';
import { changeMarks, loadMarks } from './storedMarks';
import { FakeWatch, loginOf, Surroundings } from './testing';

const wait = (ms = 100) => jest.advanceTimersByTimeAsync(ms);

let userId = 200;

function openSetup() {
  const around = new Surroundings();
  const watch = new FakeWatch();
  around.watches.aa = watch;
  watch.config = unsetCycle;
  const onCycleConfigChange = jest.fn();
  const navigation = createTestNavigation({
    mac: 'aa',
    loginInfo: loginOf(userId),
    isFirstUse: true,
    recentDate: '2026-05-20',
    period: 5,
    cycle: 28,
    isPredictionSwitchOpen: false,
    onCycleConfigChange,
  });
  const screen = new CycleSettingScreen(navigation as never);
  screen.onMount();
  return { around, watch, navigation, screen, onCycleConfigChange };
}

beforeEach(() => void userId++);
beforeEach(() => void jest.useFakeTimers({ now: new Date(2026, 4, 20, 12) }));

it('sends nothing before "Get started", then everything once, and stays when the watch refuses', async () => {
  const { around, watch, navigation, screen, onCycleConfigChange } = openSetup();
  screen.chooseDay('2026-05-11');
  screen._onCycleItemClick('period');
  screen._onChangeValue('6');
  screen._onSwitchChange(true);
  await wait();
  expect([watch.config, around.uploads]).toEqual([unsetCycle, []]);

  watch.mood = 'refuses';
  await Promise.all([screen._updateAllConfigToWatch(), wait()]);
  expect(navigation.replace).not.toHaveBeenCalled();

  watch.mood = 'takes';
  void screen._updateAllConfigToWatch();
  void screen._updateAllConfigToWatch();
  await wait();
  const start = new Date(2026, 4, 11);
  expect(watch.config).toEqual({
    ...unsetCycle,
    isPredictionOpen: true,
    period: 6,
    cycleStartDate: watchDate(dateToDay(start)),
  });
  expect(around.uploads.at(-1)).toMatchObject({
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

const may = (day: number) => dateToDay(new Date(2026, 4, day));
const lastPeriod = { startDate: may(1), endDate: may(5) };

it.each([
  ['the day that is proposed', undefined, [lastPeriod]],
  ['a day too close to the last period', '2026-05-10', [lastPeriod]],
  ['a day to come', '2026-05-21', [lastPeriod]],
  ['a new first day', '2026-05-11', [lastPeriod, { startDate: may(11), endDate: may(15) }]],
])('counts from the right day when another watch is set up with %s', async (_, chosen, marks) => {
  await changeMarks(userId, () => [lastPeriod]);
  const { around, screen } = openSetup();
  await wait();
  expect(screen.state.recentDate).toBe('2026-05-01');
  if (chosen) screen.chooseDay(chosen);
  await Promise.all([screen._updateAllConfigToWatch(), wait()]);
  expect(await loadMarks(userId)).toEqual(marks);
  const first = dayToDate(marks.at(-1)?.startDate ?? 0);
  expect(around.uploads.at(-1)?.femaleRecentTime).toBe(String(first.getTime()));
});

it('tells the cloud what holds without a setup that the watch has refused', async () => {
  const { around, watch, screen } = openSetup();
  await wait();
  jest.spyOn(watch, 'write').mockRejectedValue(new Error());
  await Promise.all([screen._updateAllConfigToWatch(), wait()]);
  expect(around.uploads.at(-1)).toMatchObject({ femaleRecentTime: '0', femaleEndTime: '0' });
});

it('lets home hear of the setup also after the page was left', async () => {
  const { watch, navigation, screen, onCycleConfigChange } = openSetup();
  await wait();
  watch.delay = () => 3000;
  void screen._updateAllConfigToWatch();
  expect(screen.state.isStarting).toBe(true);
  screen.onUnmount();
  await wait(10_000);
  expect(onCycleConfigChange).toHaveBeenCalledTimes(1);
  expect(navigation.replace).not.toHaveBeenCalled();
});
