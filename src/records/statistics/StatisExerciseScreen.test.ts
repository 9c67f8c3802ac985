/*
 * Checks how the statistics screen chooses its sport, from mounting to a tap in the menu, with
 * fake timers and without the cloud.
 */
import { testNavigation } from '../../app/navigation/testing';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { StatisExerciseScreen } from './StatisExerciseScreen';

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('begins with the sport that it was opened for, fills a menu that is open already, and closes it with a choice', async () => {
  jest.useFakeTimers();
  const sports = jest.spyOn(WatchSportTypeUtil.prototype, '_onGetSportsListSequenceData');
  sports.mockImplementation((_, onSports) => onSports?.({ defaultSportList: ['outdoor_running'] } as never));
  // The cast opens up query, which is protected, so that it can be replaced.
  const cloud = StatisExerciseScreen.prototype as unknown as { query: () => Promise<undefined> };
  jest.spyOn(cloud, 'query').mockResolvedValue(undefined);
  const screen = new StatisExerciseScreen(testNavigation({ sportKey: 'yoga' }) as never);
  screen.open();
  // Opened before the sports arrive, which takes 500 ms; the 600 below go past that.
  screen._showTitleSelect();
  await jest.advanceTimersByTimeAsync(600);
  expect(screen.state).toMatchObject({
    showExerciseSel: true,
    titleListData: ['all', 'outdoor_running'],
    selectSportType: 'yoga',
  });
  // Index 0 is "all", so 1 is the first sport of the watch's list.
  screen._clickTitleIndex(1);
  expect(screen.state).toMatchObject({ showExerciseSel: false, selectSportType: 'outdoor_running' });
});
