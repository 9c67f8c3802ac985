import { CloudFailure } from '../../cloud/http';
import { REQUEST_TIMEOUT_KEY } from '../../cloud/tokenRefresh';
import { SignedOutFailure } from '../../cloud/UserSession';
import { Strings } from '../../i18n/lookup';
import { reportThrownValue } from '../../platform/errorReports';
import { isNativeFailure } from '../../platform/native/nativeResults';
import { toastShort } from './toast';

/**
 * What a user reads of a failure. Only the cloud's own messages are meant for them: an error in the app goes to the
 * crash reporter instead.
 */
export function getErrorMessage(error: unknown): string {
  if (error instanceof CloudFailure) return error.message || Strings('requestFailed');
  if (!isNativeFailure(error) && error !== REQUEST_TIMEOUT_KEY) reportThrownValue(error);
  return Strings('requestFailed');
}

/** Of a request that its user has left behind the next one hears nothing. */
export function showError(error: unknown, toast = toastShort): void {
  if (!(error instanceof SignedOutFailure)) toast(getErrorMessage(error));
}
