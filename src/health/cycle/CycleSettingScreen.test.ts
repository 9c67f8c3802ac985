import { testNavigation } from '../../app/navigation/testing';
import { CycleSettingScreen } from './CycleSettingScreen';
import { unsetCycle, watchDate } from './cycleConfig';
import { loginOf, Surroundings } from './testing';

const wait = (ms = 100) => jest.advanceTimersByTimeAsync(ms);

beforeEach(() => void jest.useFakeTimers({ now: new Date(2026, 4, 20, 12) }));

it('sends nothing before "Get started", then everything once, and stays when the watch refuses', async () => {
  const around = new Surroundings();
  const { aa: watch } = around.watches;
  if (!watch) return;
  watch.config = unsetCycle;
  const onCycleConfigChange = jest.fn();
  const navigation = testNavigation({
    mac: 'aa',
    loginInfo: loginOf(200),
    isFirstUse: true,
    recentDate: '2026-05-20',
    period: 5,
    cycle: 28,
    isPredictionSwitchOpen: false,
    onCycleConfigChange,
  });
  const screen = new CycleSettingScreen(navigation as never);
  screen.open();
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
    cycleStartDate: watchDate(start),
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
