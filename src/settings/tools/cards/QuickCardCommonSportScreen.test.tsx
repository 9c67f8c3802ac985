/*
 * Tests the sport selection through its rendered screen. The cloud request is mocked, and the
 * tests tap rows by their visible text, then check what the callback of the previous screen
 * receives.
 */
import { advanceTime, getScreenText, renderScreen, tap } from '../../../app/navigation/screenTesting';
import { onToast } from '../../../app/widgets/testing';
import { CloudFailure } from '../../../cloud/http';
import { mockRequest } from '../../../cloud/testing';
import { LOGIN_INFO } from '../../../device/testing';
import { QuickCardCommonSportScreenView } from './QuickCardCommonSportScreenView';

jest.mock('../../../cloud/VmWatchFetchAccess');

const getSports = mockRequest('_onGetSportsListSequence', () => []);

async function openScreen() {
  jest.useFakeTimers();
  const selectSportCallback = jest.fn();
  const navigation = renderScreen(QuickCardCommonSportScreenView, {
    loginInfo: LOGIN_INFO,
    selectSportCallback,
  });
  await advanceTime();
  return { navigation, selectSportCallback };
}

it('returns the selected sport to the previous screen', async () => {
  getSports.mockReturnValue([{ sportType: 'OUTDOOR_RUNNING' }, { sportType: 'yoga', sportTypeName: 'Yoga' }]);
  const { navigation, selectSportCallback } = await openScreen();
  // The rows show the translations of the keys. The first sport therefore has a readable name
  // although the cloud sent none, and the callback below still gets an empty one.
  expect(getScreenText()).toBe('Sports list | Outdoor run | Yoga');
  await tap('Outdoor run');
  expect(selectSportCallback).toHaveBeenCalledWith({ key: 'outdoor_running', name: '', sportId: 2 });
  expect(navigation.pop).toHaveBeenCalled();
});

// Covers a user without selected sports and a response without a list. Both must lead to the
// default sports.
it.each([[[]], [undefined as never]])(
  'shows the default sports if the cloud returns the list %j',
  async (list) => {
    getSports.mockReturnValue(list);
    const { selectSportCallback } = await openScreen();
    expect(getScreenText()).toContain('Sports list | Outdoor run | Indoor run | Outdoor walk | Indoor walk');
    await tap('Indoor run');
    expect(selectSportCallback).toHaveBeenCalledWith(expect.objectContaining({ sportId: 3 }));
  },
);

it('shows an error if the sports cannot be loaded, and sends the request again after a tap on it', async () => {
  jest.useFakeTimers();
  const showToast = jest.fn();
  onToast(showToast);
  getSports.mockReturnValue([{ sportType: 'yoga' }]);
  // The rejection applies to the first request only. The second one, sent by the tap on the error,
  // gets the list with yoga from the line above.
  getSports.mockRejectedValueOnce(new CloudFailure({ message: 'No network' }));
  // The callback is left out because it is optional and no sport is tapped here.
  renderScreen(QuickCardCommonSportScreenView, { loginInfo: LOGIN_INFO });
  await advanceTime();
  expect(showToast).toHaveBeenCalledWith('No network');
  await tap('Operation failed. Please try again.');
  expect(getScreenText()).toMatch(/Yoga$/);
});
