/*
 * Tests the model of the sport selection without rendering it. The cloud request is mocked, and
 * `openScreen` creates the model, starts loading and returns it with its sports as short texts
 * such as "yoga 15".
 */
import { createTestNavigation } from '../../../app/navigation/testing';
import { CloudFailure } from '../../../cloud/http';
import { mockRequest } from '../../../cloud/testing';
import { LOGIN_INFO } from '../../../device/testing';
import { QuickCardCommonSportScreen } from './QuickCardCommonSportScreen';

jest.mock('../../../cloud/VmWatchFetchAccess');

/**
 * Returns an empty list unless a test says otherwise, which stands for a user without selected
 * sports.
 */
const getSports = mockRequest('_onGetSportsListSequence', () => []);

async function openScreen() {
  jest.useFakeTimers();
  const selectSportCallback = jest.fn();
  const navigation = createTestNavigation({ loginInfo: LOGIN_INFO, selectSportCallback });
  const screen = new QuickCardCommonSportScreen(navigation as never);
  // Nothing mounts the model here, so the test has to start the loading itself. The list stays
  // empty until time advances.
  screen.onMount();
  await jest.advanceTimersByTimeAsync(1000);
  const sports = screen.state.sportDataList.map(({ key, sportId }) => `${key} ${sportId}`);
  return { screen, navigation, selectSportCallback, sports };
}

it('returns the selected sport to the previous screen', async () => {
  // The first sport is in capitals and has no name. It must become the key 'outdoor_running' with
  // the code 2 and an empty name.
  getSports.mockReturnValue([{ sportType: 'OUTDOOR_RUNNING' }, { sportType: 'yoga', sportTypeName: 'Yoga' }]);
  const { screen, navigation, selectSportCallback, sports } = await openScreen();
  expect(sports).toEqual(['outdoor_running 2', 'yoga 15']);
  screen._onClickSport(screen.state.sportDataList[0] as never);
  expect(selectSportCallback).toHaveBeenCalledWith({ key: 'outdoor_running', name: '', sportId: 2 });
  expect(navigation.pop).toHaveBeenCalled();
});

it('shows the default sports if the user has not selected any', async () => {
  const { sports } = await openScreen();
  expect(sports[0]).toMatch(/^\w+ \d+$/);
});

it('shows an error if the sports cannot be loaded', async () => {
  getSports.mockRejectedValue(new CloudFailure({ message: 'No network' }));
  const { screen } = await openScreen();
  expect(screen.state).toMatchObject({ sportDataList: [], loading: false, errorMessage: 'No network' });
});
