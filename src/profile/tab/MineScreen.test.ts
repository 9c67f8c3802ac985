import { createTestNavigation } from '../../app/navigation/testing';
import { CloudFailure } from '../../cloud/http';
import type { LoginInfo } from '../../cloud/loginInfo';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { Iot } from '../../platform/native/Iot';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFO } from '../../platform/storageKeys';
import { type UserInfoParams, UserInfoScreen } from '../person/UserInfoScreen';
import { MineScreen } from './MineScreen';

jest.mock('../../cloud/VmWatchFetchAccess');
const queryProfile = mockRequest('_onQueryUserNewInfoData', async () => ({
  nickName: await Iot.appManager.aesEncrypt('Grace'),
}));

async function openProfileTab(navigation = createTestNavigation()) {
  const screen = new MineScreen(navigation);
  screen.onMount();
  await jest.advanceTimersByTimeAsync(1000);
  return screen;
}

beforeEach(async () => {
  jest.useFakeTimers();
  startUserSession();
  const userVO = { userId: 7, nickName: 'Ada', email: await Iot.appManager.aesEncrypt('ada@example.com') };
  await recordStore.save(USER_INFO, { userVO } as LoginInfo);
});

it('shows a name that was changed on another phone, also at the next start without a network', async () => {
  expect((await openProfileTab()).state.nickName).toBe('Grace');
  queryProfile.mockRejectedValueOnce(new CloudFailure({ message: 'No network' }));
  expect((await openProfileTab()).state.nickName).toBe('Grace');
});

it('keeps the stored name if the cloud returns none', async () => {
  queryProfile.mockResolvedValueOnce({});
  expect((await openProfileTab()).state.nickName).toBe('Ada');
});

it('does not store the name for the next user, who has logged in before the cloud responds', async () => {
  const nextUser = { userVO: { userId: 8, nickName: 'Alan' } };
  queryProfile.mockImplementationOnce(async () => {
    startUserSession();
    await recordStore.save(USER_INFO, nextUser);
    return { nickName: await Iot.appManager.aesEncrypt('Grace') };
  });
  await openProfileTab();
  expect(await recordStore.load(USER_INFO)).toEqual(nextUser);
});

it.each([
  ['keeps the saved name if the cloud never responds to a new one', 2, 75_000, 'Ada'],
  ['shows the new name once the cloud has saved it at the second attempt', 1, 14_000, 'Alan'],
])(
  '%s, even if the user has opened the profile again in the meantime',
  async (_, failureCount, closedAfterMs, shownName) => {
    const noResponse = () =>
      new Promise<never>((_resolve, reject) =>
        setTimeout(reject, 15_000, new CloudFailure({ message: 'No response' })),
      );
    queryProfile.mockImplementation(noResponse);
    mockRequest('_onQueryUserInfoData', noResponse);
    const updateProfile = mockRequest('_onUpdateUserInfoData', () => ({}));
    for (let request = 0; request < failureCount; request++) updateProfile.mockImplementationOnce(noResponse);
    const navigation = createTestNavigation();
    const profileTab = await openProfileTab(navigation);
    const openProfile = () => {
      profileTab.openUserInfo();
      const [, params] = navigation.navigate.mock.lastCall ?? [];
      const screen = new UserInfoScreen(createTestNavigation(params as UserInfoParams));
      screen.onMount();
      return screen;
    };
    const firstScreen = openProfile();
    firstScreen.changeName('Alan');
    firstScreen.onUnmount();
    const secondScreen = openProfile();
    await jest.advanceTimersByTimeAsync(closedAfterMs);
    secondScreen.onUnmount();
    await jest.advanceTimersByTimeAsync(60_000);
    expect(profileTab.state.nickName).toBe(shownName);
  },
);
