import type { UserVO } from '../../cloud/loginInfo';
import type { SignIn } from '../../cloud/SignIn';
import { storedLogin } from '../../cloud/storedLogin';
import { appEvents } from '../../platform/events';
import { recordStore } from '../../platform/storage/RecordStore';
import { USER_INFO } from '../../platform/storageKeys';

/** What the pages of workouts show from now on, and the next start before it has heard from the cloud. */
export async function rememberUser(
  signIn: SignIn,
  change: Partial<Pick<UserVO, 'nickName' | 'headUrl'>>,
): Promise<void> {
  // Read anew: the tokens in it may have been renewed since the screen was opened.
  const loginInfo = await storedLogin();
  if (signIn.isOver) return;
  appEvents.emit('UserChanged', change);
  await recordStore.save(USER_INFO, { ...loginInfo, userVO: { ...loginInfo.userVO, ...change } });
}
