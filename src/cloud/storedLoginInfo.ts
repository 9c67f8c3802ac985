import { NotFoundError, recordStore } from '../platform/storage/RecordStore';
import { USER_INFO } from '../platform/storageKeys';
import type { LoginInfo } from './loginInfo';

/** A damaged record has no user in it. */
export const isLoginInfo = (record: Partial<LoginInfo> | null): record is LoginInfo =>
  Boolean(record?.userVO);

/** The session's user, as the last login has told him. Fails when there is none. */
export async function loadLoginInfo(): Promise<LoginInfo> {
  const record = await recordStore.load<Partial<LoginInfo> | null>(USER_INFO);
  if (!isLoginInfo(record)) throw new NotFoundError(USER_INFO);
  return record;
}

/** Whether a login that nobody has typed brings the user whom the phone knows. */
export async function isSameUser({ userVO }: LoginInfo): Promise<boolean> {
  const storedLogin = await loadLoginInfo().catch(() => undefined);
  return !storedLogin || storedLogin.userVO.userId === userVO.userId;
}
