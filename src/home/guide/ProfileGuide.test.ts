/*
 * Tests the guide's logic by calling its handlers directly, without rendering a screen. Cloud
 * requests, toasts and the native encryption are replaced by mocks, and the tests look at the home
 * state and at what the mocks received. The handlers return no promise, so a test that causes an
 * upload has to wait with settle before it checks the outcome.
 */
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { CloudFailure } from '../../cloud/http';
import { startUserSession } from '../../cloud/UserSession';
import { DataCache, LengthUnit, WeightUnit } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { mockedParts, testHome } from '../testing';
import { FirstTimePage } from './FirstTimePage';
import { ProfileGuide } from './ProfileGuide';

/**
 * Jest moves the jest.mock calls above the imports, and lets their factories use outside variables
 * only if the names start with "mock".
 */
const mockUpdate = jest.fn();
const mockToast = jest.fn();

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    /**
     * A class field is set when an instance is created. By then mockUpdate has its value, although
     * the factory itself is placed above its declaration.
     */
    _onUpdateUserInfoData = mockUpdate;
    /**
     * Calls the failure callback at once, so a token refresh can't succeed in these tests.
     */
    _onRefreshToken = (_params: object, _ok: unknown, err: (failure: object) => void) => err({});
  },
}));
// The arrow function reads mockToast only when a toast is shown. Passing mockToast itself could
// read it before it is initialised.
jest.mock('../../app/widgets/toast', () => ({ toastShort: (text: string) => mockToast(text) }));

/**
 * Waits 20 ms of real time, which lets the chain of awaits in the upload run to its end.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 20));

/**
 * Starts on page 4 by default. That is the last page, where the next handler uploads the values
 * instead of moving on.
 */
function openGuide(page = 4) {
  const home = testHome();
  home.setState({ isNewAccount: true, firstTimeViewPage: page });
  const parts = mockedParts();
  return { home, parts, guide: new ProfileGuide(home, parts), entered: new FirstTimePage() };
}

beforeEach(async () => {
  // Wait for the cache first, because the upload saves units in it and a test reads them back.
  await DataCache.getInstance().whenLoaded;
  // The tap times are shared between tests. Without this, a tap within 300 ms of one in the
  // previous test would be ignored.
  TouchFilter.timeMap.clear();
  startUserSession();
  // A reset also removes the implementation that the previous test has set, not only the recorded
  // calls.
  mockUpdate.mockReset();
  mockToast.mockReset();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  // The angle brackets mark a text as encrypted, so the expectations can tell it from plain text.
  jest.spyOn(Iot.appManager, 'aesEncrypt').mockImplementation(async (text) => `<${text}>`);
});

it('goes through the pages, and takes a double tap for one', () => {
  const { home, guide } = openGuide(0);
  guide._onClickNextFirstView();
  // Comes within 300 ms of the first call, so the page goes from 0 to 1 and not to 2.
  guide._onClickNextFirstView();
  expect(home.state.firstTimeViewPage).toBe(1);
  // Stands for the end of the 300 ms without waiting for it.
  TouchFilter.timeMap.clear();
  guide._onClickNextFirstView();
  // Going back isn't filtered, so it works right after the tap before it: the page goes from 1 to
  // 2 and back to 1.
  guide._onClickLastFirstView();
  expect(home.state).toMatchObject({ isNewAccount: true, firstTimeViewPage: 1 });
});

it('stores what was entered, enciphered, and takes over its units', async () => {
  const { home, parts, guide, entered } = openGuide();
  entered.selectLengthUnit(LengthUnit.IN_MI);
  entered.selectWeightUnit(WeightUnit.Ib);
  // Months count from 0, so this date is 5 March, which is expected as 03-05 below.
  entered.select({ genderData: 1, birthDateData: new Date(1990, 2, 5), weightLowData: 0.3 });
  mockUpdate.mockImplementation((_, onSuccess) => onSuccess({ code: 2000 }));
  guide._onClickNextFirstView(entered.state.selectInfoData);
  await settle();
  expect(home.state.isNewAccount).toBe(false);
  // The expected height is 66 inches in centimetres: 66 × 2.54 = 167.64, cut to one decimal.
  expect(mockUpdate.mock.calls[0][0]).toMatchObject({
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
  expect(parts.profile._getGuideUserInfo).toHaveBeenCalledTimes(1);
});

it('keeps the answers on the last page until the cloud has taken them', async () => {
  const { home, guide, entered } = openGuide();
  mockUpdate.mockImplementation((_, _onSuccess, onFailure) =>
    onFailure(new CloudFailure({ message: 'no network' })),
  );
  guide._onClickNextFirstView(entered.state.selectInfoData);
  expect(home.state.isProfileSent).toBe(true);
  await settle();
  expect(home.state).toMatchObject({ isNewAccount: true, firstTimeViewPage: 4, isProfileSent: false });
  expect(mockToast.mock.calls).toEqual([['no network']]);
});

it('stores a neutral profile when it is skipped, over no body value', async () => {
  const { home, guide } = openGuide(2);
  guide._onClickSkipFirstView();
  await settle();
  expect(home.state.isNewAccount).toBe(false);
  const units = { unitLength: 0, unitWeight: 0, unitTemp: 0, unitTime: 0 };
  const exercisePlan = { step: 5000, heat: 400, distance: 4 };
  expect(mockUpdate.mock.calls[0][0]).toMatchObject({ gender: 2, ...units, exercisePlan });
  for (const field of ['birth', 'height', 'weight', 'weightLb'])
    expect(mockUpdate.mock.calls[0][0]).not.toHaveProperty(field);
});

// The encryption is awaited while the profile is being put together, so its failure ends the
// upload before a request is queued.
it('sends nothing in plain', async () => {
  const { guide, entered } = openGuide();
  jest.spyOn(Iot.appManager, 'aesEncrypt').mockRejectedValue(new Error('no cipher'));
  guide._onClickNextFirstView(entered.state.selectInfoData);
  await settle();
  expect(mockUpdate).not.toHaveBeenCalled();
  expect(mockToast).toHaveBeenCalledTimes(1);
});

it.each([
  [{ code: 2004, message: 'stale' }, []],
  [{ code: 500, message: 'out of order' }, [['out of order']]],
])('tells the user of the failure %p, unless the session is over', async (failure, toasts) => {
  const { guide } = openGuide();
  mockUpdate.mockImplementation((_, _onSuccess, onFailure) => onFailure(new CloudFailure(failure)));
  guide._onClickSkipFirstView();
  await settle();
  expect(mockToast.mock.calls).toEqual(toasts);
});

describe('what is entered', () => {
  it('goes along into other units once, and starts anew in metric ones', () => {
    const { entered } = openGuide();
    const held = () => [entered.state.selectInfoData.heightData, entered.state.selectInfoData.weightHighData];
    // The second round selects units that are already in use. It must leave 66 and 154 alone, and
    // not convert them again.
    for (let tap = 0; tap < 2; tap++) {
      entered.selectLengthUnit(LengthUnit.IN_MI);
      entered.selectWeightUnit(WeightUnit.Ib);
      expect(held()).toEqual([66, 154]);
    }
    entered.select({ heightData: 80, weightHighData: 200 });
    entered.selectLengthUnit(LengthUnit.CM_KM);
    entered.selectWeightUnit(WeightUnit.Kg);
    expect(held()).toEqual([170, 70]);
  });

  // The rows lie on both sides of each limit, so a limit that is off by one inch fails.
  it.each([
    [16, false],
    [17, true],
    [100, true],
    [101, false],
  ])('may be %i inches tall: %p', (heightData, isAllowed) => {
    const { entered } = openGuide();
    entered.select({ lengthUnit: LengthUnit.IN_MI, heightData });
    expect(entered.canLeave(2)).toBe(true);
    expect(entered.canLeave(3)).toBe(isAllowed);
    expect(entered.state.errorText === '').toBe(isAllowed);
  });
});
