import { createTestNavigation } from '../../app/navigation/testing';
import { CloudFailure } from '../../cloud/http';
import type { LoginInfo } from '../../cloud/loginInfo';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { Iot } from '../../platform/native/Iot';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFO } from '../../platform/storageKeys';
import { MineScreen } from './MineScreen';

jest.mock('../../cloud/VmWatchFetchAccess');
const queryProfile = mockRequest('_onQueryUserNewInfoData', async () => ({
  nickName: await Iot.appManager.aesEncrypt('Grace'),
}));

async function openProfileTab() {
  const screen = new MineScreen(createTestNavigation());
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
