import { NotFoundError, recordStore } from '../platform/storage/RecordStore';
import { USER_INFO } from '../platform/storageKeys';
import type { LoginInfo } from './loginInfo';

/** Whether the record contains a user. Damaged records don't. */
export const isLoginInfo = (record: Partial<LoginInfo> | null): record is LoginInfo =>
  Boolean(record?.userVO);

/** Loads the user and the tokens of the last login. Throws an error if there are none. */
export async function loadLoginInfo(): Promise<LoginInfo> {
  const record = await recordStore.load<Partial<LoginInfo> | null>(USER_INFO);
  if (!isLoginInfo(record)) throw new NotFoundError(USER_INFO);
  return record;
}

/** Whether an automatic login has returned the same user as the stored login. */
export async function isSameUser({ userVO }: LoginInfo): Promise<boolean> {
  const storedLoginInfo = await loadLoginInfo().catch(() => undefined);
  return !storedLoginInfo || storedLoginInfo.userVO.userId === userVO.userId;
}
