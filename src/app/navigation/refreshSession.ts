import { CommonUtils } from '../../cloud/CommonUtils';
import { REQUEST_TIMEOUT_KEY } from '../../cloud/tokenRefresh';
import { Strings } from '../../i18n/lookup';
import { toastHidden, toastShort } from '../widgets/toast';
import type { ScreenNavigation } from './types';

const MAX_TOKEN_AGE_DAYS = 10;

/**
 * Renews the session if its tokens are older than `maxTokenAgeDays`. Main tabs and workouts call this when they become
 * visible. Without a response, the session continues.
 */
export function refreshSession(navigation: ScreenNavigation, maxTokenAgeDays = MAX_TOKEN_AGE_DAYS): void {
  CommonUtils._refreshStravaToken();
  CommonUtils._onGetRefreshToken(
    maxTokenAgeDays,
    () => {},
    (failure) => {
      if (failure !== REQUEST_TIMEOUT_KEY) showSessionExpired(navigation);
    },
  );
}

/** Tells the user that the session has expired, and opens the login screen. */
export function showSessionExpired(navigation: ScreenNavigation): void {
  openLogin(navigation);
  toastShort(Strings('accountExpired'));
}

/** Opens the login screen, and hides any message of the previous screen. */
export function openLogin(navigation: ScreenNavigation): void {
  toastHidden();
  navigation.navigate('Auth');
}
