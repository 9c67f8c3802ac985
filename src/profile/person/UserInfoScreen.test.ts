/*
 * Runs the profile screen through taps and its visible text, while the picture picker and the
 * cloud requests are mocks. The screen model takes the current session, the units and the stored
 * login from shared objects, so these are set up again before each test. openScreen encrypts the
 * text fields that the mocked cloud returns, and getSentChanges decrypts what the screen uploaded,
 * which lets the tests compare plain values. The clock is faked, so a test decides when a slow
 * upload ends, and can act on the screen before that.
 */
import { act, cleanup } from '@testing-library/react';
import {
  advanceTime,
  enterText,
  findElement,
  getScreenText,
  getSelectedOptions,
  renderScreen,
  tap,
  turnWheel,
} from '../../app/navigation/screenTesting';
import { deleteImageFile, pickImage } from '../../app/widgets/pictures/pickImage';
import { CloudFailure } from '../../cloud/http';
import type { LoginInfo } from '../../cloud/loginInfo';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFO } from '../../platform/storageKeys';
import { LengthUnit, WeightUnit } from '../../platform/units';
import { UserInfoScreenView } from './UserInfoScreenView';

// Jest moves these calls above the imports, so the screen model already gets the mocks when it is
// loaded.
jest.mock('../../cloud/VmWatchFetchAccess');
// Without a configured result, pickImage returns undefined, which the screen model treats as no
// picture selected.
jest.mock('../../app/widgets/pictures/pickImage', () => ({
  pickImage: jest.fn(),
  deleteImageFile: jest.fn(),
}));
const queryProfile = mockRequest('_onQueryUserInfoData', () => ({}));
const updateProfile = mockRequest('_onUpdateUserInfoData', () => ({}));

const loginInfo = { userVO: { userId: 7, nickName: 'Ada', headUrl: '', email: '' } } as LoginInfo;
/**
 * Looks up setTimeout when it is called, so within a test it uses the fake clock and ends only
 * when the test advances the time.
 */
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const noNetwork = new CloudFailure({ message: 'no network' });

beforeEach(async () => {
  jest.useFakeTimers();
  // Also removes a picture path set by an earlier test, so that by default no picture is selected.
  jest.mocked(pickImage).mockReset();
  // The model stores the current session when it is created, so the session must be started before
  // a screen is rendered.
  startUserSession();
  await DataCache.getInstance().whenLoaded;
  selectUnits(LengthUnit.CM_KM, WeightUnit.Kg);
  // The model replaces the name and picture from the route parameters with this stored login, so
  // both must describe the same user.
  await recordStore.save(USER_INFO, loginInfo);
});

function selectUnits(lengthUnitType: LengthUnit, weightUnitType: WeightUnit): void {
  DataCache.getInstance().saveLengthUnit(lengthUnitType);
  DataCache.getInstance().saveWeightUnit(weightUnitType);
}

/**
 * Opens the screen with the given cloud profile, or with a failing profile request if it is
 * undefined. Numbers such as gender stay unencrypted, as in the real requests. Returns the
 * callback through which the screen informs the profile tab.
 */
async function openScreen(profile: Record<string, string | number> | undefined) {
  const fields = Object.entries(profile ?? {}).map(async ([field, value]) => [
    field,
    typeof value === 'string' ? await Iot.appManager.aesEncrypt(value) : value,
  ]);
  const data = Object.fromEntries(await Promise.all(fields));
  queryProfile.mockImplementation(() => (profile ? data : Promise.reject(noNetwork)));
  const onChangeUserInfoCallback = jest.fn();
  renderScreen(UserInfoScreenView, { loginInfo, onChangeUserInfoCallback });
  // Lets the email, the stored login and the profile finish loading, since the rows for personal
  // data appear only after that.
  await advanceTime();
  return onChangeUserInfoCallback;
}

async function changeName(name: string): Promise<void> {
  await tap('Nickname');
  await enterText(name);
  await tap('CONFIRM');
}

/**
 * Male is uploaded as 0 and Female as 1.
 */
const changeGender = (gender: 'Male' | 'Female') => tap('Gender', gender, 'CONFIRM');

/** Returns the decrypted fields of each change that was sent to the cloud. */
async function getSentChanges(): Promise<Record<string, unknown>[]> {
  // The fields that are uploaded encrypted; gender is sent as a plain number. toEqual ignores keys
  // whose value is undefined, so a test lists just the fields that were really sent.
  const textFields = ['name', 'birth', 'height', 'weight', 'weightLb'] as const;
  // Promise.all keeps the order of the calls, so the result also shows the order of the uploads.
  return Promise.all(
    updateProfile.mock.calls.map(async ([params]) => {
      const values = textFields.map(async (field) => [field, await decryptValue(params[field])]);
      return { gender: params.gender, ...Object.fromEntries(await Promise.all(values)) };
    }),
  );
}

it('uploads only the changed fields, and passes the complete profile to the profile tab', async () => {
  selectUnits(LengthUnit.IN_MI, WeightUnit.Kg);
  // The cloud calls the date birthday, while the app's profile and its uploads call it birth.
  const profile = { gender: 1, height: '161', weight: '60.4', weightLb: '133.3', birthday: '1990-01-31' };
  const onChangeUserInfoCallback = await openScreen(profile);
  const onUserChanged = jest.fn();
  const subscription = appEvents.addListener('UserChanged', onUserChanged);
  await changeName('Grace');
  subscription.remove();
  expect(await getSentChanges()).toEqual([{ name: 'Grace' }]);
  expect(onUserChanged.mock.calls).toEqual([[{ nickName: 'Grace' }]]);
  // Unmounting the screen is what passes the profile to the tab. The callback gets the whole
  // profile although only the name was uploaded.
  cleanup();
  const personalData = { gender: 1, height: '161', weight: '60.4', weightLb: '133.3', birth: '1990-01-31' };
  expect(onChangeUserInfoCallback).toHaveBeenLastCalledWith(
    expect.objectContaining({ ...personalData, name: 'Grace' }),
  );
  // The user ID must survive, because the new name is merged into the stored login instead of
  // replacing it.
  await expect(recordStore.load(USER_INFO)).resolves.toMatchObject({
    userVO: { nickName: 'Grace', userId: 7 },
  });
});

it('changes each value in the units of the user', async () => {
  const profile = { gender: 1, height: '161', weight: '60.4', weightLb: '133.3', birthday: '1990-01-31' };
  await openScreen({ ...profile, nickName: 'Ada' });
  const person = 'Personal information | Profile picture | Nickname | Ada | Email';
  expect(getScreenText()).toBe(
    `${person} | Gender | Female | Birthday | 1990-01-31 | Height | 161cm | Weight | 60.4kg`,
  );
  await tap('Gender');
  expect(getSelectedOptions()).toEqual(['Female']);
  await tap('Male', 'CONFIRM', 'Birthday');
  turnWheel('Day', '09');
  await tap('CONFIRM', 'Height');
  turnWheel('cm', '70');
  await tap('CONFIRM', 'Weight');
  turnWheel('kg', '0.7');
  await tap('CONFIRM');
  expect(getScreenText()).toContain('Male | Birthday | 1990-01-09 | Height | 70cm | Weight | 60.7kg');

  // Only the display changes here: 70 cm are 27.6 inches, shown as 28 inches or 2ft 4in. The list
  // of uploads below has no entry for this step.
  act(() => selectUnits(LengthUnit.IN_MI, WeightUnit.Ib));
  expect(getScreenText()).toContain('Height | 2ft 4in | Weight | 133.8lb');
  await tap('Height');
  turnWheel('ft', '6');
  await tap('CONFIRM', 'Weight');
  turnWheel('lb', '0.1');
  await tap('CONFIRM');
  expect(getScreenText()).toContain('Height | 6ft 4in | Weight | 133.1lb');
  // One upload for each confirmed dialog. Height is sent in centimetres whatever the unit: 6ft 4in
  // are 76 inches, or 193 cm. Weight is sent in both units, so that neither has to be derived
  // later: 133.1 lb are about 60.37 kg, expected as 60.3 and not rounded up to 60.4.
  expect(await getSentChanges()).toEqual([
    { gender: 0 },
    { birth: '1990-01-09' },
    { height: '70' },
    { weight: '60.7', weightLb: '133.8' },
    { height: '193' },
    { weight: '60.3', weightLb: '133.1' },
  ]);
});

it('suggests yesterday as the birthday if none is set, and offers no later year', async () => {
  // Months count from 0, so this is noon on 1 March 2026, and yesterday falls in the previous
  // month. The time must be set before rendering, which calculates the suggested date.
  jest.setSystemTime(new Date(2026, 2, 1, 12));
  await openScreen({});
  expect(getScreenText()).toContain(
    'Gender | Not set | Birthday | Not set | Height | Not set | Weight | Not set',
  );
  // Confirming the gender without a selection uploads 2, the value for not set.
  await tap('Gender', 'CONFIRM', 'Birthday');
  expect(findElement('Year').textContent).toMatch(/2026$/);
  await tap('CONFIRM');
  expect(await getSentChanges()).toEqual([{ gender: 2 }, { birth: '2026-02-28' }]);
});

// The wheels have coarser steps than the stored values: 162.56 cm appears as 163 on the wheel.
// Writing that back would change the height although the user selected nothing.
it('keeps the exact height and weight if the user confirms them without turning a wheel', async () => {
  await openScreen({ gender: 0, height: '162.56', weight: '20.45' });
  expect(getScreenText()).toContain(
    'Gender | Male | Birthday | Not set | Height | 162.56cm | Weight | 20.45kg',
  );
  await tap('Height');
  expect(document.querySelector('[role=slider]')?.getAttribute('aria-valuetext')).toBe('163');
  await tap('CONFIRM', 'Weight', 'CONFIRM');
  // The same rule must hold after a change of unit, where 162.56 cm are exactly 64 inches, or 5ft
  // 4in.
  act(() => selectUnits(LengthUnit.IN_MI, WeightUnit.Kg));
  await tap('Height', 'CONFIRM');
  expect(updateProfile).not.toHaveBeenCalled();
});

it('shows a message and saves nothing if the selected height is less than 17 inches', async () => {
  selectUnits(LengthUnit.IN_MI, WeightUnit.Kg);
  await openScreen({ height: '162.56' });
  await tap('Height');
  // Turns 5ft 4in into 1ft 4in, which is 16 inches and so just below the limit.
  turnWheel('ft', '1');
  await tap('CONFIRM');
  expect(getScreenText()).toMatch(/Height \| 5ft 4in .* Height setting error$/);
  expect(updateProfile).not.toHaveBeenCalled();
});

// The text field has to accept phonetic letters, since the keyboard enters them before they become
// a character. They are refused only on confirming, by the name check in the model, which leaves
// the dialog open.
it("doesn't save a name with the phonetic letters of a Zhuyin keyboard, and keeps the dialog open", async () => {
  await openScreen({ nickName: 'Ada' });
  await changeName('小ㄇㄧˇ');
  expect(getScreenText()).toMatch(/Edit nickname \| 小ㄇㄧˇ \| CANCEL \| CONFIRM \| Only supports letters/);
  await tap('CANCEL');
  expect(getScreenText()).toContain('Nickname | Ada |');
  // Opening the dialog again must start from the saved name, not from the refused text.
  await tap('Nickname');
  expect(getScreenText()).toContain('Edit nickname | Ada | CANCEL');
  expect(updateProfile).not.toHaveBeenCalled();
});

it('shows the saved value again and a message if a change is rejected, but keeps a later change', async () => {
  await openScreen({ nickName: 'Ada', gender: 1 });
  // Fails only the first upload, that of the name. The delay keeps it pending while the gender is
  // changed, so both unsaved values are visible at the same time.
  updateProfile.mockImplementationOnce(async () => {
    await wait(4500);
    throw new CloudFailure({ code: 2002, message: 'not accepted' });
  });
  await changeName('Grace');
  await changeGender('Male');
  expect(getScreenText()).toMatch(/Nickname \| Grace \| .*Gender \| Male/);
  await advanceTime();
  expect(getScreenText()).toMatch(/Nickname \| Ada \| .*Gender \| Male .*not accepted$/);
  // The rejected upload must not block the queue: the gender is still sent after it.
  expect(await getSentChanges()).toEqual([{ name: 'Grace' }, { gender: 0 }]);
});

it('passes changes to the profile tab when the screen is closed, and the saved value again if one is rejected', async () => {
  const onChangeUserInfoCallback = await openScreen({ nickName: 'Ada', gender: 1 });
  updateProfile.mockImplementationOnce(() => wait(10_000).then(() => Promise.reject(noNetwork)));
  await changeName('Grace');
  await changeGender('Male');
  // The tab first gets the values as the user left them, including the uploads that are still
  // pending. After the rejection, the closed screen loads the stored login again and calls the tab
  // a second time, with the old name.
  cleanup();
  expect(onChangeUserInfoCallback).toHaveBeenLastCalledWith(
    expect.objectContaining({ name: 'Grace', gender: 0 }),
  );
  await advanceTime(10_000);
  expect(onChangeUserInfoCallback).toHaveBeenLastCalledWith(
    expect.objectContaining({ name: 'Ada', gender: 0 }),
  );
});

it('loads the profile again after a failed request, but only when no change is being uploaded', async () => {
  await openScreen(undefined);
  expect(getScreenText()).not.toContain('Height');
  // Keeps the upload of the name running for 10 seconds. The retry uses the same queue and waits
  // behind it, because a profile read in between could still hold the old values.
  updateProfile.mockImplementationOnce(() => wait(10_000));
  await changeName('Grace');
  // Also clears the earlier failed call, so that the counts below include only the retry.
  queryProfile.mockReset().mockResolvedValue({ height: await Iot.appManager.aesEncrypt('170') });
  await tap('Operation failed. Please try again.');
  expect(queryProfile).not.toHaveBeenCalled();
  await advanceTime(10_000);
  expect(queryProfile).toHaveBeenCalledTimes(1);
  expect(getScreenText()).toContain('Height | 170cm');
});

it('passes nothing to the profile tab or the cloud after the user has logged out', async () => {
  DataCache.getInstance().savePermissionsConfirmInfo({ pic: true });
  jest.mocked(pickImage).mockResolvedValue('picture.png');
  const uploadPicture = mockRequest('_onUpdateUserInfoAvatar', () => ({}));
  const onChangeUserInfoCallback = await openScreen({ nickName: 'Ada' });
  updateProfile.mockImplementation(() => wait(10_000).then(() => Promise.reject(noNetwork)));
  await changeName('Grace');
  // These changes wait until the cloud has responded to the first one.
  await changeGender('Male');
  await tap('Profile picture', 'Album');
  // Starting a new session ends the one that the open screen still holds, as a logout does.
  startUserSession();
  cleanup();
  await advanceTime(10_000);
  // The name had already been sent before the logout. The gender and the picture were still
  // waiting in the queue and must not be sent, and closing the screen must not call the tab.
  expect(
    [updateProfile, uploadPicture, onChangeUserInfoCallback].map(({ mock }) => mock.calls.length),
  ).toEqual([1, 0, 0]);
});

it('loads and saves the profile even if the phone needs 14 seconds to encrypt or decrypt a value', async () => {
  // Keeps the real functions, which the delayed ones call. The test data is encrypted before the
  // spies are installed, because awaiting a delayed call would block the test: nothing would
  // advance the clock.
  const { aesDecrypt, aesEncrypt } = Iot.appManager;
  const email = await aesEncrypt('ada@mail.example.com');
  queryProfile.mockResolvedValue({ height: await aesEncrypt('170') });
  const delay = (convert: typeof aesDecrypt) => (text: string) => wait(14_000).then(() => convert(text));
  jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(delay(aesDecrypt));
  jest.spyOn(Iot.appManager, 'aesEncrypt').mockImplementation(delay(aesEncrypt));
  renderScreen(UserInfoScreenView, { loginInfo: { ...loginInfo, userVO: { ...loginInfo.userVO, email } } });
  // Enough for one delay of 14 seconds but not for two in a row, so the email and the profile must
  // be decrypted side by side.
  await advanceTime(14_500);
  expect(getScreenText()).toMatch(/Email \| ada@mail.example.com \| .* Height \| 170cm/);
  await changeName('Grace');
  await advanceTime(14_500);
  // Not awaited yet, since decrypting is delayed here as well and the clock has to advance first.
  const changes = getSentChanges();
  await advanceTime(14_500);
  expect(await changes).toEqual([{ name: 'Grace' }]);
});

// Values that were never loaded must be neither uploaded nor passed on as if the user had set
// them.
it('uploads only the fields that the user has set if the profile could not be loaded', async () => {
  const onChangeUserInfoCallback = await openScreen(undefined);
  cleanup();
  const [[unchangedProfile]] = onChangeUserInfoCallback.mock.calls;
  expect(Object.keys(unchangedProfile)).toEqual(expect.not.arrayContaining(['height', 'weight', 'gender']));

  await openScreen(undefined);
  await changeName('Grace');
  expect(await getSentChanges()).toEqual([{ name: 'Grace' }]);
});

it('uploads changes one after the other, so that the latest one wins, and always shows the latest one', async () => {
  await openScreen({ gender: 1 });
  updateProfile.mockImplementation(() => wait(10_000));
  await changeGender('Male');
  await changeGender('Female');
  // The second change waits until the first upload has finished.
  expect(await getSentChanges()).toHaveLength(1);
  await advanceTime(10_000);
  // The upload of Male has just been saved, but the pending Female must stay visible.
  expect(getScreenText()).toContain('Gender | Female');
  expect((await getSentChanges()).at(-1)).toEqual({ gender: 1 });
});

it.each([
  ['Grace', 'Album', false, 'android'],
  ['', 'Take a photo', true, 'ios'],
] as const)(
  'uploads a picture together with the encrypted nickname "%s" (source: %s)',
  async (nickName, source, usesCamera, os) => {
    jest.replaceProperty(phone, 'os', os);
    DataCache.getInstance().savePermissionsConfirmInfo({ pic: true, camera: true });
    jest.mocked(pickImage).mockResolvedValue('picture.png');
    const events: string[] = [];
    // The upload takes a while, so a picture file deleted too early would come first in the
    // events.
    const uploadPicture = mockRequest('_onUpdateUserInfoAvatar', async () => {
      await wait(500);
      events.push('uploaded');
      return { headUrl: 'http://new.png' };
    });
    jest.mocked(deleteImageFile).mockImplementationOnce((uri) => void events.push(`deleted ${uri}`));
    const onChangeUserInfoCallback = await openScreen({ nickName });
    await tap('Profile picture', source);
    expect(pickImage).toHaveBeenLastCalledWith(expect.objectContaining({ usesCamera }));
    const [{ imageUrl, name }] = uploadPicture.mock.calls[0] ?? [{}];
    expect([imageUrl, await decryptValue(name)]).toEqual(['picture.png', nickName]);
    expect(events).toEqual(['uploaded', 'deleted picture.png']);
    // The browser's src property returns the normalized address, which adds the slash at the end.
    expect(document.querySelector('img')?.src).toBe('http://new.png/');
    const newPicture = { headUrl: 'http://new.png' };
    // The tab learns of a new picture right after the upload, while the screen is still open.
    expect(onChangeUserInfoCallback.mock.lastCall).toMatchObject([newPicture]);
    await expect(recordStore.load(USER_INFO)).resolves.toMatchObject({ userVO: newPicture });
  },
);

it('opens the camera of an Android phone only if the user accepts the explanation, and uploads nothing without a photo', async () => {
  const uploadPicture = mockRequest('_onUpdateUserInfoAvatar', () => ({}));
  jest.replaceProperty(phone, 'os', 'android');
  // With false, an explanation appears before the camera opens. With true, as in the test above,
  // the picker opens directly.
  DataCache.getInstance().savePermissionsConfirmInfo({ camera: false });
  await openScreen({});
  await tap('Profile picture', 'Take a photo', /^cancel$/i);
  expect(pickImage).not.toHaveBeenCalled();
  // The picker is called this time but returns no picture, so the upload must be skipped.
  await tap('Profile picture', 'Take a photo', /^confirm$/i);
  expect(pickImage).toHaveBeenCalledTimes(1);
  expect(uploadPicture).not.toHaveBeenCalled();
});
