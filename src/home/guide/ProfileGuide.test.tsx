import { TouchFilter } from '../../app/widgets/TouchFilter';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { DataCache, LengthUnit, TempUnit, WeightUnit } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { createMockServices, createTestHomeScreen } from '../testing';
import { FirstTimePage } from './FirstTimePage';
import { ProfileGuide } from './ProfileGuide';

jest.mock('../../cloud/VmWatchFetchAccess');
const updateProfile = mockRequest('_onUpdateUserInfoData', () => {});
mockRequest('_onRefreshToken', () => Promise.reject(new CloudFailure({ message: '' })));

const mockToast = jest.fn();
jest.mock('../../app/widgets/toast', () => ({ toastShort: (text: string) => mockToast(text) }));

const waitForUpdates = () => new Promise((resolve) => setTimeout(resolve, 20));

function openGuide(page = 4) {
  const homeScreen = createTestHomeScreen();
  homeScreen.setState({ isNewAccount: true, firstTimeViewPage: page });
  const services = createMockServices();
  return {
    homeScreen,
    services,
    profileGuide: new ProfileGuide(homeScreen, services),
    firstTimePage: new FirstTimePage(),
  };
}

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  TouchFilter.timeMap.clear();
  startUserSession();
  mockToast.mockReset();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.appManager, 'aesEncrypt').mockImplementation(async (text) => `<${text}>`);
});

it('moves through the pages, counting a double tap as a single tap', () => {
  const { homeScreen, profileGuide } = openGuide(0);
  profileGuide._onClickNextFirstView();
  profileGuide._onClickNextFirstView();
  expect(homeScreen.state.firstTimeViewPage).toBe(1);
  TouchFilter.timeMap.clear();
  profileGuide._onClickNextFirstView();
  profileGuide._onClickLastFirstView();
  expect(homeScreen.state).toMatchObject({ isNewAccount: true, firstTimeViewPage: 1 });
});

it('uploads the entered values encrypted, and saves the selected units', async () => {
  const { homeScreen, services, profileGuide, firstTimePage } = openGuide();
  firstTimePage.selectLengthUnit(LengthUnit.IN_MI);
  firstTimePage.selectWeightUnit(WeightUnit.Ib);
  firstTimePage.updateValues({ genderData: 1, birthDateData: new Date(1990, 2, 5), weightLowData: 0.3 });
  profileGuide._onClickNextFirstView(firstTimePage.state.selectInfoData);
  await waitForUpdates();
  expect(homeScreen.state.isNewAccount).toBe(false);
  expect(updateProfile.mock.lastCall?.[0]).toMatchObject({
    userId: '7',
    gender: '1',
    birth: '<1990-03-05>',
    height: '<167.6>',
    weight: '<69.9>',
    weightLb: '<154.3>',
    unitLength: LengthUnit.IN_MI,
    exercisePlan: { step: 5000, heat: 400, distance: 4 },
  });
  expect(DataCache.getInstance().unitProps).toMatchObject({ lengthUnitType: 1, weightUnitType: 1 });
  expect(services.profileLoader._getGuideUserInfo).toHaveBeenCalledTimes(1);
});

it('stays on the last page until the cloud has stored the profile', async () => {
  const { homeScreen, profileGuide, firstTimePage } = openGuide();
  updateProfile.mockRejectedValue(new CloudFailure({ message: 'no network' }));
  profileGuide._onClickNextFirstView(firstTimePage.state.selectInfoData);
  expect(homeScreen.state.isSavingProfile).toBe(true);
  await waitForUpdates();
  expect(homeScreen.state).toMatchObject({
    isNewAccount: true,
    firstTimeViewPage: 4,
    isSavingProfile: false,
  });
  expect(mockToast.mock.calls).toEqual([['no network']]);
});

it('uploads only the selected units and a neutral profile when the guide is skipped', async () => {
  const { homeScreen, profileGuide, firstTimePage } = openGuide(2);
  firstTimePage.selectLengthUnit(LengthUnit.IN_MI);
  firstTimePage.updateValues({ tempUnit: TempUnit.Fehrenheit });
  profileGuide._onClickSkipFirstView(firstTimePage.state.selectInfoData);
  await waitForUpdates();
  expect(homeScreen.state.isNewAccount).toBe(false);
  expect(DataCache.getInstance().unitProps).toMatchObject({
    lengthUnitType: 1,
    weightUnitType: 0,
    tempUnitType: 1,
  });
  const units = { unitLength: 1, unitWeight: 0, unitTemp: 1, unitTime: 0 };
  const exercisePlan = { step: 5000, heat: 400, distance: 4 };
  expect(updateProfile.mock.lastCall?.[0]).toMatchObject({ gender: 2, ...units, exercisePlan });
  for (const field of ['birth', 'height', 'weight', 'weightLb'])
    expect(updateProfile.mock.lastCall?.[0]).not.toHaveProperty(field);
});

it('uploads nothing if the encryption fails', async () => {
  const { profileGuide, firstTimePage } = openGuide();
  jest.spyOn(Iot.appManager, 'aesEncrypt').mockRejectedValue(new Error('no cipher'));
  profileGuide._onClickNextFirstView(firstTimePage.state.selectInfoData);
  await waitForUpdates();
  expect(updateProfile).not.toHaveBeenCalled();
  expect(mockToast).toHaveBeenCalledTimes(1);
});

it.each([
  [{ code: 2004, message: 'the tokens have expired, and cannot be renewed' }, 'Network error'],
  [{ code: 500, message: 'out of order' }, 'out of order'],
])('shows a message after the error %p', async (failure, message) => {
  const { profileGuide, firstTimePage } = openGuide();
  updateProfile.mockRejectedValue(new CloudFailure(failure));
  profileGuide._onClickSkipFirstView(firstTimePage.state.selectInfoData);
  await waitForUpdates();
  expect(mockToast.mock.calls).toEqual([[message]]);
});

describe('the entered values', () => {
  it('are converted to imperial units once, and reset when the user returns to metric units', () => {
    const { firstTimePage } = openGuide();
    const getHeightAndWeight = () => [
      firstTimePage.state.selectInfoData.heightData,
      firstTimePage.state.selectInfoData.weightHighData,
    ];
    for (let tap = 0; tap < 2; tap++) {
      firstTimePage.selectLengthUnit(LengthUnit.IN_MI);
      firstTimePage.selectWeightUnit(WeightUnit.Ib);
      expect(getHeightAndWeight()).toEqual([66, 154]);
    }
    firstTimePage.updateValues({ heightData: 80, weightHighData: 200 });
    firstTimePage.selectLengthUnit(LengthUnit.CM_KM);
    firstTimePage.selectWeightUnit(WeightUnit.Kg);
    expect(getHeightAndWeight()).toEqual([170, 70]);
  });

  it.each([
    [16, false],
    [17, true],
    [100, true],
    [101, false],
  ])('allow a height of %i inches: %p', (heightData, isValid) => {
    const { firstTimePage } = openGuide();
    firstTimePage.updateValues({ lengthUnit: LengthUnit.IN_MI, heightData });
    expect(firstTimePage.validatePage(2)).toBe(true);
    expect(firstTimePage.validatePage(3)).toBe(isValid);
    expect(firstTimePage.state.errorText === '').toBe(isValid);
  });
});
