import { advanceTime, getScreenText, renderScreen, tap } from '../../../app/navigation/screenTesting';
import { createTestNavigation } from '../../../app/navigation/testing';
import { onToast } from '../../../app/widgets/testing';
import { CloudFailure } from '../../../cloud/http';
import { mockRequest } from '../../../cloud/testing';
import { LOGIN_INFO } from '../../../device/testing';
import { QuickCardCommonSportScreen } from './QuickCardCommonSportScreen';
import { QuickCardCommonSportScreenView } from './QuickCardCommonSportScreenView';

jest.mock('../../../cloud/VmWatchFetchAccess');

const getSports = mockRequest('_onGetSportsListSequence', () => []);

async function openScreen() {
  jest.useFakeTimers();
  const selectSportCallback = jest.fn();
  const navigation = createTestNavigation({ loginInfo: LOGIN_INFO, selectSportCallback });
  const screen = new QuickCardCommonSportScreen(navigation as never);
  screen.onMount();
  await jest.advanceTimersByTimeAsync(1000);
  const sports = screen.state.sportDataList.map(({ key, sportId }) => `${key} ${sportId}`);
  return { screen, navigation, selectSportCallback, sports };
}

it('returns the selected sport to the previous screen', async () => {
  getSports.mockReturnValue([{ sportType: 'OUTDOOR_RUNNING' }, { sportType: 'yoga', sportTypeName: 'Yoga' }]);
  const { screen, navigation, selectSportCallback, sports } = await openScreen();
  expect(sports).toEqual(['outdoor_running 2', 'yoga 15']);
  screen._onClickSport(screen.state.sportDataList[0] as never);
  expect(selectSportCallback).toHaveBeenCalledWith({ key: 'outdoor_running', name: '', sportId: 2 });
  expect(navigation.pop).toHaveBeenCalled();
});

it.each([[[]], [undefined as never]])(
  'shows the default sports if the cloud returns the list %j',
  async (list) => {
    getSports.mockReturnValue(list);
    const { sports } = await openScreen();
    expect(sports[0]).toMatch(/^\w+ \d+$/);
  },
);

it('shows an error if the sports cannot be loaded, and sends the request again after a tap on it', async () => {
  jest.useFakeTimers();
  const showToast = jest.fn();
  onToast(showToast);
  getSports.mockReturnValue([{ sportType: 'yoga' }]);
  getSports.mockRejectedValueOnce(new CloudFailure({ message: 'No network' }));
  renderScreen(QuickCardCommonSportScreenView, { loginInfo: LOGIN_INFO });
  await advanceTime();
  expect(showToast).toHaveBeenCalledWith('No network');
  await tap('Operation failed. Please try again.');
  expect(getScreenText()).toMatch(/Yoga$/);
});
