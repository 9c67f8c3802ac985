import { createTestNavigation } from '../../app/navigation/testing';
import type { CloudResponse } from '../../cloud/http';
import { CloudFailure } from '../../cloud/http';
import type { LoginInfo } from '../../cloud/loginInfo';
import { DataCache, LengthUnit } from '../../platform/DataCache';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { setToastHandler } from '../../platform/showToast';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFO } from '../../platform/storageKeys';
import { UserInfoScreen } from './UserInfoScreen';

type Callbacks = [
  params: Record<string, string>,
  ok: (reply: CloudResponse) => void,
  err: (f: object) => void,
];

const mockQuery = jest.fn<void, Callbacks>();
const mockUpdate = jest.fn<void, Callbacks>();

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onQueryUserInfoData = mockQuery;
    _onUpdateUserInfoData = mockUpdate;
  },
}));

const loginInfo = { userVO: { userId: 7, nickName: 'Ada', headUrl: '', email: '' } } as LoginInfo;
const settle = () => new Promise((resolve) => setTimeout(resolve, 20));
const ok: (...args: Callbacks) => void = (_, onSuccess) => onSuccess({ code: 2000, data: {}, message: '' });

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  DataCache.getInstance().unitProps.lengthUnitType = LengthUnit.CM_KM;
  await recordStore.save(USER_INFO, loginInfo);
  setToastHandler(() => {});
  mockUpdate.mockReset().mockImplementation(ok);
});

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

async function openScreen(profile: Record<string, string | number> | undefined) {
  const data = profile && {
    ...Object.fromEntries(
      await Promise.all(
        Object.entries(profile).map(async ([field, value]) => [
          field,
          typeof value === 'string' ? await Iot.appManager.aesEncrypt(value) : value,
        ]),
      ),
    ),
  };
  mockQuery.mockImplementation((_, onSuccess, onFailure) =>
    data
      ? onSuccess({ code: 2000, data, message: '' })
      : onFailure(new CloudFailure({ message: 'no network' })),
  );
  const onChangeUserInfoCallback = jest.fn();
  const screen = new UserInfoScreen(createTestNavigation({ loginInfo, onChangeUserInfoCallback }));
  screen.onMount();
  await settle();
  return { screen, onChangeUserInfoCallback };
}

/** What the cloud got with each change, in plain. */
async function sent(): Promise<Record<string, unknown>[]> {
  const texts = ['name', 'birth', 'height', 'weight', 'weightLb'] as const;
  return Promise.all(
    mockUpdate.mock.calls.map(async ([params]) => {
      const values = texts.map(async (field) => [field, await decryptValue(params[field])]);
      return { gender: params.gender, ...Object.fromEntries(await Promise.all(values)) };
    }),
  );
}

it('sends only what the user has changed, and tells the tab all as it came', async () => {
  DataCache.getInstance().unitProps.lengthUnitType = LengthUnit.IN_MI;
  const profile = { gender: 1, height: '161', weight: '60.4', weightLb: '133.3', birthday: '1990-01-31' };
  const { screen, onChangeUserInfoCallback } = await openScreen(profile);
  screen.changeName('Grace');
  await settle();
  expect(await sent()).toEqual([{ name: 'Grace' }]);
  screen.onUnmount();
  const body = { gender: 1, height: '161', weight: '60.4', weightLb: '133.3', birth: '1990-01-31' };
  expect(onChangeUserInfoCallback).toHaveBeenLastCalledWith(
    expect.objectContaining({ ...body, name: 'Grace' }),
  );
  await expect(recordStore.load(USER_INFO)).resolves.toMatchObject({
    userVO: { nickName: 'Grace', userId: 7 },
  });
});

it('shows no answer that a change has overtaken, and sends a refused change with the next one', async () => {
  const { screen } = await openScreen({ height: '170' });
  const answer = mockQuery.getMockImplementation() as (...args: Callbacks) => void;
  mockQuery.mockImplementationOnce((...call) => setTimeout(() => answer(...call), 30));
  mockUpdate.mockImplementationOnce((_, _ok, err) => err(new CloudFailure({ message: 'no network' })));
  void screen._onQueryUserInfoData();
  await settle();
  screen.changeHeight(180);
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(screen.state).toMatchObject({ reading: 'done', userBasicInfo: { height: '180' } });
  screen.changeName('Grace');
  await settle();
  expect((await sent()).at(-1)).toEqual({ height: '180', name: 'Grace' });
});

it('shows and sends everything though the phone takes long for each value', async () => {
  const { aesDecrypt, aesEncrypt } = Iot.appManager;
  const email = await aesEncrypt('ada@mail.example.com');
  const height = await aesEncrypt('170');
  mockQuery.mockImplementation((_, onSuccess) => onSuccess({ code: 2000, data: { height }, message: '' }));
  jest.useFakeTimers();
  const slowly = (cipher: typeof aesDecrypt) => (text: string) =>
    new Promise<string>((resolve) => setTimeout(resolve, 14_000)).then(() => cipher(text));
  jest.spyOn(Iot.appManager, 'aesDecrypt').mockImplementation(slowly(aesDecrypt));
  jest.spyOn(Iot.appManager, 'aesEncrypt').mockImplementation(slowly(aesEncrypt));
  const user = { ...loginInfo, userVO: { ...loginInfo.userVO, email } };
  const screen = new UserInfoScreen(createTestNavigation({ loginInfo: user }));
  screen.onMount();
  await jest.advanceTimersByTimeAsync(14_500);
  expect(screen.state).toMatchObject({
    reading: 'done',
    userBasicInfo: { height: '170', account: 'ada@mail.example.com' },
  });
  screen.changeHeight(180);
  await jest.advanceTimersByTimeAsync(14_500);
  const changes = sent();
  await jest.advanceTimersByTimeAsync(14_500);
  expect(await changes).toEqual([{ height: '180' }]);
});

it('keeps the address that another try has brought when the phone never answers the first', async () => {
  const email = await Iot.appManager.aesEncrypt('ada@mail.example.com');
  mockQuery.mockImplementation((_, _onSuccess, onFailure) =>
    onFailure(new CloudFailure({ message: 'away' })),
  );
  jest.useFakeTimers();
  jest.spyOn(Iot.appManager, 'aesDecrypt').mockReturnValueOnce(new Promise(() => {}));
  const user = { ...loginInfo, userVO: { ...loginInfo.userVO, email } };
  const screen = new UserInfoScreen(createTestNavigation({ loginInfo: user }));
  screen.onMount();
  await jest.advanceTimersByTimeAsync(1000);
  expect(screen.state.reading).toBe('failed');
  void screen._onQueryUserInfoData();
  await jest.advanceTimersByTimeAsync(1000);
  expect(screen.state.userBasicInfo.account).toBe('ada@mail.example.com');
  await jest.advanceTimersByTimeAsync(15_000);
  expect(screen.state.userBasicInfo.account).toBe('ada@mail.example.com');
});

it('sends only what the user has set when the cloud has not told the rest', async () => {
  const { screen, onChangeUserInfoCallback } = await openScreen(undefined);
  screen.onUnmount();
  const [[untouched]] = onChangeUserInfoCallback.mock.calls;
  expect(Object.keys(untouched)).toEqual(expect.not.arrayContaining(['height', 'weight', 'gender']));

  const other = await openScreen(undefined);
  other.screen.change({ gender: 0 });
  await settle();
  expect(await sent()).toEqual([{ gender: 0 }]);
});

it('lets a later change never be overtaken by an earlier one', async () => {
  const { screen } = await openScreen({ height: '170' });
  mockUpdate.mockImplementationOnce((...call) => setTimeout(() => ok(...call), 60));
  screen.changeHeight(180);
  screen.changeHeight(181);
  await settle();
  expect(await sent()).toHaveLength(1);
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect((await sent()).at(-1)).toMatchObject({ height: '181' });
});
