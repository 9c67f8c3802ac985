import type { UserVO } from '../../cloud/loginInfo';
import { loadLoginInfo } from '../../cloud/storedLoginInfo';
import type { UserSession } from '../../cloud/UserSession';
import { appEvents } from '../../platform/events';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFO } from '../../platform/storageKeys';

/** What the pages of workouts show from now on, and the next start before it has heard from the cloud. */
export async function updateStoredUser(
  session: UserSession,
  changedFields: Partial<Pick<UserVO, 'nickName' | 'headUrl'>>,
): Promise<void> {
  // Read anew: the tokens in it may have been renewed since the screen was opened.
  const loginInfo = await loadLoginInfo();
  if (session.hasEnded) return;
  appEvents.emit('UserChanged', changedFields);
  await recordStore.save(USER_INFO, { ...loginInfo, userVO: { ...loginInfo.userVO, ...changedFields } });
}
