import { testNavigation } from '../../app/navigation/testing';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { StatisExerciseScreen } from './StatisExerciseScreen';

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('fills the menu of sports that is open already, and closes it with a choice', async () => {
  jest.useFakeTimers();
  const sports = jest.spyOn(WatchSportTypeUtil.prototype, '_onGetSportsListSequenceData');
  sports.mockImplementation((_, onSports) => onSports?.({ defaultSportList: ['outdoor_running'] } as never));
  const cloud = StatisExerciseScreen.prototype as unknown as { query: () => Promise<undefined> };
  jest.spyOn(cloud, 'query').mockResolvedValue(undefined);
  const screen = new StatisExerciseScreen(testNavigation({ sportIndex: 0 }) as never);
  screen.open();
  screen._showTitleSelect();
  await jest.advanceTimersByTimeAsync(600);
  expect(screen.state).toMatchObject({ showExerciseSel: true, titleListData: ['all', 'outdoor_running'] });
  screen._clickTitleIndex(1);
  expect(screen.state).toMatchObject({ showExerciseSel: false, selectSportType: 'outdoor_running' });
});
