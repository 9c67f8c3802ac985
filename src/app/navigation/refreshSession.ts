import { CommonUtils } from '../../cloud/CommonUtils';
import { REQUEST_TIMEOUT_KEY } from '../../cloud/tokenRefresh';
import { Strings } from '../../i18n/lookup';
import { toastHidden, toastShort } from '../widgets/toast';
import type { ScreenNavigation } from './types';

const REFRESH_AFTER_DAYS = 10;

/** Main tabs and workouts call this when they come into view. Without an answer the session goes on. */
export function refreshSession(navigation: ScreenNavigation, days = REFRESH_AFTER_DAYS): void {
  CommonUtils._refreshStravaToken();
  CommonUtils._onGetRefreshToken(
    days,
    () => {},
    (failure) => {
      if (failure !== REQUEST_TIMEOUT_KEY) showSessionExpired(navigation);
    },
  );
}

/** Tells the user that his session is over, and lets him sign in again. */
export function showSessionExpired(navigation: ScreenNavigation): void {
  openLogin(navigation);
  toastShort(Strings('accountExpired'));
}

/** No message of the pages that are left stands on the login page. */
export function openLogin(navigation: ScreenNavigation): void {
  toastHidden();
  navigation.navigate('Auth');
}
