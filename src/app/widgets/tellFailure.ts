import { CloudFailure } from '../../cloud/http';
import { SignedOut } from '../../cloud/SignIn';
import { REQUEST_TIMEOUT } from '../../cloud/tokenRefresh';
import { Strings } from '../../i18n/lookup';
import { reportThrown } from '../../platform/errorReports';
import { isNativeFailure } from '../../platform/native/conventions';
import { toastShort } from './toast';

/**
 * What a user reads of a failure. Only the cloud's own messages are meant for them: an error in the app goes to the
 * crash reporter instead.
 */
export function failureText(error: unknown): string {
  if (error instanceof CloudFailure) return error.message || Strings('requestFailed');
  if (!isNativeFailure(error) && error !== REQUEST_TIMEOUT) reportThrown(error);
  return Strings('requestFailed');
}

/** Of a request that its user has left behind the next one hears nothing. */
export function tellFailure(error: unknown, toast = toastShort): void {
  if (!(error instanceof SignedOut)) toast(failureText(error));
}
