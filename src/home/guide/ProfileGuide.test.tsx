/*
 * Tests the guide through its screen: the helpers tap buttons and turn wheels, and the tests read
 * the visible text, the saved units and the uploaded profile. The view is connected to the store
 * of a test home screen, so a change of state by ProfileGuide shows up as on the real screen. Time
 * is faked, which means that taps, uploads and delays only proceed when a helper advances the
 * clock.
 */
import { fireEvent } from '@testing-library/react';
import { useStore } from '../../app/context/useStore';
import {
  advanceTime,
  findElement,
  getScreenText,
  getSelectedOptions,
  renderScreen,
  tap,
  turnWheel,
} from '../../app/navigation/screenTesting';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { getCurrentSession, startUserSession } from '../../cloud/UserSession';
import { DataCache, LengthUnit, TempUnit, WeightUnit } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { createMockServices, createTestHomeScreen } from '../testing';
import { ProfileGuide } from './ProfileGuide';
import { ProfileGuideView } from './ProfileGuideView';

jest.mock('../../cloud/VmWatchFetchAccess');
/**
 * By default an upload succeeds at once. Tests that need a delay or a failure replace this
 * implementation.
 */
const updateProfile = mockRequest('_onUpdateUserInfoData', () => {});
// Expired tokens can't be renewed here, which the case with code 2004 relies on.
mockRequest('_onRefreshToken', () => Promise.reject(new CloudFailure({ message: '' })));

/** Opens the guide at one of its five pages: units, birthday, gender, height, weight. */
async function openGuide(page = 0) {
  const homeScreen = createTestHomeScreen();
  homeScreen.setState({ isNewAccount: true, firstTimeViewPage: page });
  const services = createMockServices();
  const guide = new ProfileGuide(homeScreen, services);
  // The state of the store is spread into the props, so the view renders again whenever the guide
  // changes the page, closes or starts saving.
  renderScreen(() => <ProfileGuideView guide={guide} {...useStore(homeScreen.store)} />);
  await advanceTime();
  return { homeScreen, services };
}

/** Returns the title of the current page, or '' if the guide is closed. */
const getPageTitle = () => getScreenText().split(' | ')[1] ?? '';

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  // Fake timers come after the wait for the cache, so that the wait still runs on real ones. The
  // fixed date keeps the range of the birthday wheels the same on any day.
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 12) });
  startUserSession();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.appManager, 'aesEncrypt').mockImplementation(async (text) => `<${text}>`);
});

it('moves through the pages, counting a double tap as a single tap', async () => {
  await openGuide();
  expect(getScreenText()).toBe(
    'SKIP | Unit settings | Length | cm, km | ft, mi | Weight | kg | lb | Temperature | Celsius | Fahrenheit | NEXT',
  );
  // A bare click doesn't advance the clock, so the tap in the next line falls within 300 ms of it
  // and is ignored.
  fireEvent.click(findElement('NEXT'));
  await tap('NEXT');
  expect(getPageTitle()).toBe('BIRTHDAY');
  await tap('NEXT');
  expect(getPageTitle()).toBe('GENDER');
  await tap('BACK');
  expect(getPageTitle()).toBe('BIRTHDAY');
});

// The two cases cover both forms of the height page as well as both weight units. The second one
// also taps both genders, so the last tap has to win. In the first, 47.3 lb is expected as 21.4 kg
// too; in the second, 250.3 kg as 551.8 lb.
it.each([
  {
    os: 'android',
    weightUnit: 'lb',
    weight: '47',
    selectedGenders: ['Female'],
    expectedValues: { gender: '1', weight: '<21.4>', weightLb: '<47.3>', unitWeight: WeightUnit.Ib },
  },
  {
    os: 'ios',
    weightUnit: 'kg',
    weight: '250',
    selectedGenders: ['Female', 'Male'],
    expectedValues: { gender: '0', weight: '<250.3>', weightLb: '<551.8>', unitWeight: WeightUnit.Kg },
  },
] as const)(
  'uploads the entered values encrypted, and saves the selected units ($os, $weightUnit)',
  async ({ os, weightUnit, weight, selectedGenders, expectedValues }) => {
    // Must be set before the height page is rendered, since that page chooses between dialog and
    // wheels by this value.
    jest.replaceProperty(phone, 'os', os);
    const { services } = await openGuide();
    await tap('ft, mi', weightUnit);
    // The options are listed in the order of the selectors. Celsius was not tapped, so it comes
    // from the default values.
    expect(getSelectedOptions()).toEqual(['ft, mi', weightUnit, 'Celsius']);
    await tap('NEXT');
    turnWheel('Year', '1926');
    turnWheel('Month', '03');
    turnWheel('Day', '05');
    await tap('NEXT', ...selectedGenders);
    expect(getSelectedOptions()).toEqual(selectedGenders.slice(-1));
    await tap('NEXT');
    // 6 ft 1 in are 73 inches, and 73 × 2.54 = 185.42, which is uploaded as 185.4.
    turnWheel('ft', '6');
    turnWheel('in', '1');
    await tap('NEXT');
    turnWheel('Weight', weight);
    // The weight has a second wheel for the decimal, found by its unit. Its 0.3 is added to the
    // whole number of the first wheel.
    turnWheel(weightUnit, '0.3');
    await tap('COMPLETE');
    // No text is left, so the guide has closed.
    expect(getScreenText()).toBe('');
    expect(updateProfile.mock.lastCall?.[0]).toMatchObject({
      ...expectedValues,
      userId: '7',
      birth: '<1926-03-05>',
      height: '<185.4>',
      unitLength: LengthUnit.IN_MI,
      exercisePlan: { step: 5000, heat: 400, distance: 4 },
    });
    // The app's own units change only after the upload has succeeded.
    expect(DataCache.getInstance().unitProps).toMatchObject({
      lengthUnitType: LengthUnit.IN_MI,
      weightUnitType: expectedValues.unitWeight,
      tempUnitType: TempUnit.Celsius,
    });
    expect(services.profileLoader._getGuideUserInfo).toHaveBeenCalledTimes(1);
  },
);

it('stays on the last page until the cloud has stored the profile', async () => {
  await openGuide(4);
  // The failure comes after 3 seconds, which leaves time to see the loading state first.
  updateProfile.mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 3000));
    throw new CloudFailure({ message: 'no network' });
  });
  await tap('COMPLETE');
  expect(getScreenText()).toBe('(loading)');
  await advanceTime(3000);
  // After a failed upload isNewAccount remains true, so the user is still on the last page and can
  // try again.
  expect(getPageTitle()).toBe('WEIGHT');
  expect(getScreenText()).toMatch(/COMPLETE \| no network$/);
});

it('uploads only the selected units and a neutral profile when the guide is skipped', async () => {
  await openGuide();
  // The units are chosen on the first page and the guide is skipped on the third, so they must
  // survive two page changes.
  await tap('ft, mi', 'Fahrenheit', 'NEXT', 'NEXT', 'SKIP');
  expect(getScreenText()).toBe('');
  expect(DataCache.getInstance().unitProps).toMatchObject({
    lengthUnitType: 1,
    weightUnitType: 0,
    tempUnitType: 1,
  });
  const units = { unitLength: 1, unitWeight: 0, unitTemp: 1, unitTime: 0 };
  const exercisePlan = { step: 5000, heat: 400, distance: 4 };
  // Gender 2 is what the guide sends for a gender that is not set.
  expect(updateProfile.mock.lastCall?.[0]).toMatchObject({ gender: 2, ...units, exercisePlan });
  // toMatchObject accepts additional fields, so the absence of the personal values needs a check
  // of its own.
  for (const field of ['birth', 'height', 'weight', 'weightLb'])
    expect(updateProfile.mock.lastCall?.[0]).not.toHaveProperty(field);
});

describe('if the guide is skipped on a slow network', () => {
  beforeEach(() => {
    updateProfile.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 3000)));
  });

  it('uploads the neutral profile before any later change', async () => {
    await openGuide();
    await tap('SKIP');
    const uploadChange = jest.fn();
    // Uses the same queue key as the guide's upload, and therefore has to wait until that upload
    // has ended.
    void getCurrentSession().taskQueue.run('profile', async () => uploadChange());
    await advanceTime();
    expect(uploadChange).not.toHaveBeenCalled();
    // Completes the 3 seconds, together with the time that the helpers have already let pass.
    await advanceTime(2000);
    expect(uploadChange).toHaveBeenCalledTimes(1);
  });

  it('does not change the units of the next user', async () => {
    // Starts from a known unit, so that a wrongly saved "ft, mi" would be noticed.
    DataCache.getInstance().saveLengthUnit(LengthUnit.CM_KM);
    const { homeScreen } = await openGuide();
    await tap('ft, mi', 'SKIP');
    // The home screen goes away while the upload is still running. The guide checks this after the
    // upload and then leaves the cache alone.
    homeScreen.onUnmount();
    await advanceTime(3000);
    expect(DataCache.getInstance().unitProps.lengthUnitType).toBe(LengthUnit.CM_KM);
  });
});

it('uploads nothing if the encryption fails', async () => {
  await openGuide(4);
  jest.spyOn(Iot.appManager, 'aesEncrypt').mockRejectedValue(new Error('no cipher'));
  await tap('COMPLETE');
  expect(updateProfile).not.toHaveBeenCalled();
  // The error doesn't come from the cloud, so a general message appears. The guide stays open on
  // its last page.
  expect(getScreenText()).toMatch(/COMPLETE \| Request failed$/);
});

it.each([
  [{ code: 2004, message: 'the tokens have expired, and cannot be renewed' }, 'Network error'],
  [{ code: 500, message: 'out of order' }, 'out of order'],
])('shows a message after the error %p', async (failure, message) => {
  await openGuide();
  updateProfile.mockRejectedValue(new CloudFailure(failure));
  await tap('SKIP');
  // Skipping closes the guide at once, so the message is the only text on the screen.
  expect(getScreenText()).toBe(message);
});

describe('the entered values', () => {
  // Reads the wheels in document order: feet before inches, and whole numbers before decimals.
  const getWheelRows = () =>
    [...document.querySelectorAll('[role=slider]')].map((wheel) => wheel.getAttribute('aria-valuetext'));

  it('are converted to imperial units once, and reset when the user returns to metric units', async () => {
    await openGuide();
    // Each imperial unit is tapped twice. A second conversion would change the 66 inches, shown as
    // 5 and 6, or the 154 lb.
    await tap('ft, mi', 'ft, mi', 'lb', 'lb', 'NEXT', 'NEXT', 'NEXT');
    expect(getWheelRows()).toEqual(['5', '6']);
    turnWheel('ft', '7');
    await tap('NEXT');
    expect(getWheelRows()).toEqual(['154', '0']);
    turnWheel('Weight', '45');
    // Four steps back lead from the weight to the units. The changed values are not converted
    // back, but replaced by 170 cm and 70 kg.
    await tap('BACK', 'BACK', 'BACK', 'BACK', 'cm, km', 'kg', 'NEXT', 'NEXT', 'NEXT');
    expect(getWheelRows()).toEqual(['170']);
    await tap('NEXT');
    expect(getWheelRows()).toEqual(['70', '0']);
  });

  // In inches, the rows are 16, 17, 100 and 101, so heights from 17 to 100 are allowed.
  it.each([
    ['1', '4', false],
    ['1', '5', true],
    ['8', '4', true],
    ['8', '5', false],
  ])('allow a height of %s ft %s in: %p', async (feet, inches, isValid) => {
    await openGuide();
    await tap('ft, mi', 'NEXT', 'NEXT', 'NEXT');
    turnWheel('ft', feet);
    turnWheel('in', inches);
    await tap('NEXT');
    expect(getPageTitle()).toBe(isValid ? 'WEIGHT' : 'HEIGHT');
    expect(getScreenText().includes('Height setting error')).toBe(!isValid);
    // The error is only about this page. So the user can leave it, and return later.
    await tap('BACK');
    expect(getScreenText()).not.toContain('Height setting error');
    await tap('NEXT');
    // A valid height led back from weight to height, an invalid one from height to gender. One
    // step forward therefore ends on the same page as before.
    expect(getPageTitle()).toBe(isValid ? 'WEIGHT' : 'HEIGHT');
  });
});
