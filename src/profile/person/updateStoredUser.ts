import type { UserVO } from '../../cloud/loginInfo';
import { loadLoginInfo } from '../../cloud/storedLoginInfo';
import type { UserSession } from '../../cloud/UserSession';
import { appEvents } from '../../platform/events';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFO } from '../../platform/storageKeys';

/**
 * Updates the name or picture in the stored login. Workout screens show them at once. After the next start, the app
 * shows them until the cloud has responded.
 */
export async function updateStoredUser(
  session: UserSession,
  changedFields: Partial<Pick<UserVO, 'nickName' | 'headUrl'>>,
): Promise<void> {
  // Load the login again, because its tokens may have been renewed since the screen was opened.
  const loginInfo = await loadLoginInfo();
  if (session.hasEnded) return;
  appEvents.emit('UserChanged', changedFields);
  await recordStore.save(USER_INFO, { ...loginInfo, userVO: { ...loginInfo.userVO, ...changedFields } });
}
