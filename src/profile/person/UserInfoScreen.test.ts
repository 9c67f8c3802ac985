import { createTestNavigation } from '../../app/navigation/testing';
import { pickImage } from '../../app/widgets/pictures/pickImage';
import { onToast } from '../../app/widgets/testing';
import { CloudFailure } from '../../cloud/http';
import type { LoginInfo } from '../../cloud/loginInfo';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { DataCache, LengthUnit } from '../../platform/DataCache';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { setToastHandler } from '../../platform/showToast';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFO } from '../../platform/storageKeys';
import { UserInfoScreen } from './UserInfoScreen';

jest.mock('../../cloud/VmWatchFetchAccess');
jest.mock('../../app/widgets/pictures/pickImage', () => ({
  pickImage: jest.fn(),
  deleteImageFile: jest.fn(),
}));
const queryProfile = mockRequest('_onQueryUserInfoData', () => ({}));
const updateProfile = mockRequest('_onUpdateUserInfoData', () => ({}));

const loginInfo = { userVO: { userId: 7, nickName: 'Ada', headUrl: '', email: '' } } as LoginInfo;
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const waitForUpdates = () => wait(20);
const noNetwork = new CloudFailure({ message: 'no network' });

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  DataCache.getInstance().unitProps.lengthUnitType = LengthUnit.CM_KM;
  await recordStore.save(USER_INFO, loginInfo);
  setToastHandler(() => {});
});

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

async function openScreen(profile: Record<string, string | number> | undefined) {
  const fields = Object.entries(profile ?? {}).map(async ([field, value]) => [
    field,
    typeof value === 'string' ? await Iot.appManager.aesEncrypt(value) : value,
  ]);
  const data = Object.fromEntries(await Promise.all(fields));
  queryProfile.mockImplementation(() => (profile ? data : Promise.reject(noNetwork)));
  const onChangeUserInfoCallback = jest.fn();
  const screen = new UserInfoScreen(createTestNavigation({ loginInfo, onChangeUserInfoCallback }));
  screen.onMount();
  await waitForUpdates();
  return { screen, onChangeUserInfoCallback };
}

/** Returns the decrypted fields of each change that was sent to the cloud. */
async function getSentChanges(): Promise<Record<string, unknown>[]> {
  const textFields = ['name', 'birth', 'height', 'weight', 'weightLb'] as const;
  return Promise.all(
    updateProfile.mock.calls.map(async ([params]) => {
      const values = textFields.map(async (field) => [field, await decryptValue(params[field])]);
      return { gender: params.gender, ...Object.fromEntries(await Promise.all(values)) };
    }),
  );
}

it('uploads only the changed fields, and passes the complete profile to the profile tab', async () => {
  DataCache.getInstance().unitProps.lengthUnitType = LengthUnit.IN_MI;
  const profile = { gender: 1, height: '161', weight: '60.4', weightLb: '133.3', birthday: '1990-01-31' };
  const { screen, onChangeUserInfoCallback } = await openScreen(profile);
  screen.changeName('Grace');
  await waitForUpdates();
  expect(await getSentChanges()).toEqual([{ name: 'Grace' }]);
  screen.onUnmount();
  const personalData = { gender: 1, height: '161', weight: '60.4', weightLb: '133.3', birth: '1990-01-31' };
  expect(onChangeUserInfoCallback).toHaveBeenLastCalledWith(
    expect.objectContaining({ ...personalData, name: 'Grace' }),
  );
  await expect(recordStore.load(USER_INFO)).resolves.toMatchObject({
    userVO: { nickName: 'Grace', userId: 7 },
  });
});

it("doesn't save a name with the phonetic letters of a Zhuyin keyboard, and keeps the dialog open", async () => {
  const { screen } = await openScreen({ nickName: 'Ada' });
  screen.startEditing('name');
  screen.changeName('小ㄇㄧˇ');
  await waitForUpdates();
  expect(screen.state).toMatchObject({ editedField: 'name', userBasicInfo: { name: 'Ada' } });
  expect(updateProfile).not.toHaveBeenCalled();
});

it('shows the saved value again and a message if a change is rejected, but keeps a later change', async () => {
  const { screen } = await openScreen({ nickName: 'Ada', height: '170' });
  const toasts: string[] = [];
  onToast((text) => toasts.push(text));
  updateProfile.mockImplementationOnce(async () => {
    await wait(10);
    throw new CloudFailure({ code: 2002, message: 'not accepted' });
  });
  screen.changeName('Grace');
  void screen.changeHeight(180);
  expect(screen.state.userBasicInfo).toMatchObject({ name: 'Grace', height: '180' });
  await wait(60);
  expect(screen.state.userBasicInfo).toMatchObject({ name: 'Ada', height: '180' });
  expect(toasts).toEqual(['not accepted']);
  expect(await getSentChanges()).toEqual([{ name: 'Grace' }, { height: '180' }]);
});

it('passes changes to the profile tab when the screen is closed, and the saved value again if one is rejected', async () => {
  const { screen, onChangeUserInfoCallback } = await openScreen({ nickName: 'Ada', height: '170' });
  updateProfile.mockRejectedValueOnce(noNetwork);
  screen.changeName('Grace');
  void screen.changeHeight(180);
  screen.onUnmount();
  expect(onChangeUserInfoCallback).toHaveBeenLastCalledWith(
    expect.objectContaining({ name: 'Grace', height: '180' }),
  );
  await waitForUpdates();
  expect(onChangeUserInfoCallback).toHaveBeenLastCalledWith(
    expect.objectContaining({ name: 'Ada', height: '180' }),
  );
});

it('loads the profile after a change that is still being uploaded', async () => {
  const { screen } = await openScreen({ height: '170' });
  updateProfile.mockImplementationOnce(() => wait(50));
  void screen.changeHeight(180);
  queryProfile.mockClear();
  void screen._onQueryUserInfoData();
  await waitForUpdates();
  expect(queryProfile).not.toHaveBeenCalled();
  await wait(60);
  expect(queryProfile).toHaveBeenCalledTimes(1);
});

it('passes nothing to the profile tab after the user has logged out', async () => {
  const { screen, onChangeUserInfoCallback } = await openScreen({ nickName: 'Ada' });
  updateProfile.mockRejectedValue(noNetwork);
  screen.changeName('Grace');
  await waitForUpdates();
  startUserSession();
  screen.onUnmount();
  await waitForUpdates();
  expect([updateProfile.mock.calls.length, onChangeUserInfoCallback.mock.calls]).toEqual([1, []]);
});

it('loads and saves the profile even if the phone needs 14 seconds to encrypt or decrypt a value', async () => {
  const { aesDecrypt, aesEncrypt } = Iot.appManager;
  const email = await aesEncrypt('ada@mail.example.com');
  queryProfile.mockResolvedValue({ height: await aesEncrypt('170') });
  jest.useFakeTimers();
  const delay = (convert: typeof aesDecrypt) => (text: string) => wait(14_000).then(() => convert(text));
  jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(delay(aesDecrypt));
  jest.spyOn(Iot.appManager, 'aesEncrypt').mockImplementation(delay(aesEncrypt));
  const user = { ...loginInfo, userVO: { ...loginInfo.userVO, email } };
  const screen = new UserInfoScreen(createTestNavigation({ loginInfo: user }));
  screen.onMount();
  await jest.advanceTimersByTimeAsync(14_500);
  expect(screen.state).toMatchObject({
    loadingState: 'done',
    userBasicInfo: { height: '170', account: 'ada@mail.example.com' },
  });
  void screen.changeHeight(180);
  await jest.advanceTimersByTimeAsync(14_500);
  const changes = getSentChanges();
  await jest.advanceTimersByTimeAsync(14_500);
  expect(await changes).toEqual([{ height: '180' }]);
});

it('uploads only the fields that the user has set if the profile could not be loaded', async () => {
  const { screen, onChangeUserInfoCallback } = await openScreen(undefined);
  screen.onUnmount();
  const [[unchangedProfile]] = onChangeUserInfoCallback.mock.calls;
  expect(Object.keys(unchangedProfile)).toEqual(expect.not.arrayContaining(['height', 'weight', 'gender']));

  const secondScreen = await openScreen(undefined);
  void secondScreen.screen.saveChange({ gender: 0 });
  await waitForUpdates();
  expect(await getSentChanges()).toEqual([{ gender: 0 }]);
});

it('uploads changes one after the other, so that the latest one wins', async () => {
  const { screen } = await openScreen({ height: '170' });
  updateProfile.mockImplementationOnce(() => wait(60));
  void screen.changeHeight(180);
  void screen.changeHeight(181);
  await waitForUpdates();
  expect(await getSentChanges()).toHaveLength(1);
  await wait(100);
  expect((await getSentChanges()).at(-1)).toMatchObject({ height: '181' });
});

it.each([['Grace'], ['']])(
  'uploads a picture together with the encrypted nickname "%s"',
  async (nickName) => {
    DataCache.getInstance().savePermissionsConfirmInfo({ pic: true });
    jest.mocked(pickImage).mockResolvedValue('picture.png');
    const uploadPicture = mockRequest('_onUpdateUserInfoAvatar', () => ({ headUrl: 'new.png' }));
    const { screen } = await openScreen({ nickName });
    await screen._onSelectType(false);
    const [{ imageUrl, name }] = uploadPicture.mock.calls[0] ?? [{}];
    expect([imageUrl, await decryptValue(name)]).toEqual(['picture.png', nickName]);
    expect(screen.state.userBasicInfo.headUrl).toBe('new.png');
  },
);
