import { createTestNavigation } from '../../app/navigation/testing';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { mockNetwork } from '../../stats/testing';
import { StatisExerciseScreen } from './StatisExerciseScreen';

const mockQuery = jest.fn<Promise<object | undefined>, []>();

beforeEach(() => {
  jest.useFakeTimers();
  const sports = jest.spyOn(WatchSportTypeUtil.prototype, '_onGetSportsListSequenceData');
  sports.mockImplementation((_, onSports) => onSports?.({ defaultSportList: ['outdoor_running'] } as never));
  const cloud = StatisExerciseScreen.prototype as unknown as { requestSummary: typeof mockQuery };
  jest.spyOn(cloud, 'requestSummary').mockImplementation(mockQuery.mockReset().mockResolvedValue(undefined));
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('starts with the sport that it was opened for, fills an open menu, and closes it after a selection', async () => {
  const screen = new StatisExerciseScreen(createTestNavigation({ sportKey: 'yoga' }) as never);
  screen.onMount();
  screen._showTitleSelect();
  await jest.advanceTimersByTimeAsync(600);
  expect(screen.state).toMatchObject({
    showExerciseSel: true,
    titleListData: ['all', 'outdoor_running'],
    selectSportType: 'yoga',
  });
  screen._clickTitleIndex(1);
  expect(screen.state).toMatchObject({ showExerciseSel: false, selectSportType: 'outdoor_running' });
});

it('requests the statistics again when the network returns after a failed request', async () => {
  const returnNetwork = mockNetwork();
  mockQuery.mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce({ count: 3 });
  const screen = new StatisExerciseScreen(createTestNavigation({ connectedMac: 'aa:bb' }) as never);
  screen.onMount();
  await jest.advanceTimersByTimeAsync(600);
  expect(screen.state.isLoading).toBe(false);
  expect(screen.state.result).toBeUndefined();
  returnNetwork();
  await jest.advanceTimersByTimeAsync(0);
  expect(screen.state).toMatchObject({ isLoading: false, result: { summary: { count: 3 } } });
});
