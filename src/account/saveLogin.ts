import { toastLong } from '../app/widgets/toast';
import { CommonUtils } from '../cloud/CommonUtils';
import type { LoginInfo } from '../cloud/loginInfo';
import { forgetLoginType, type LoginType } from '../cloud/requestLogin';
import { startUserSession } from '../cloud/UserSession';
import { Strings } from '../i18n/lookup';
import { StorageUtils } from '../platform/StorageUtils';
import { LOGIN_TYPE } from '../platform/storageKeys';

/**
 * Starts the user's session and saves it, together with the login type for the next automatic login. If the phone's
 * storage is full, the user has to log in again at the next start.
 */
export async function saveLogin(loginInfo: LoginInfo, loginType: LoginType, clientId: string): Promise<void> {
  startUserSession();
  const isSaved = await new Promise<boolean>((resolve) =>
    CommonUtils.loginSuccessSaveUserInfo(
      loginInfo,
      clientId,
      () => resolve(true),
      () => resolve(false),
    ),
  );
  if (isSaved) {
    void StorageUtils.getInstance()._sava3(LOGIN_TYPE, loginType, null);
  } else {
    forgetLoginType();
    toastLong(Strings('phone_is_full'));
  }
}
