import { CloudFailure } from '../../cloud/http';
import { REQUEST_TIMEOUT_KEY } from '../../cloud/tokenRefresh';
import { LoggedOutFailure } from '../../cloud/UserSession';
import { Strings } from '../../i18n/lookup';
import { reportThrownValue } from '../../platform/errorReports';
import { logCommandFailure } from '../../platform/native/commandFailures';
import { isNativeFailure } from '../../platform/native/nativeResults';
import { toastShort } from './toast';

/**
 * Returns the message to show for an error. Only messages from the cloud are meant for users. Failures of native
 * modules are logged, and errors in the app are sent to the crash reporter.
 */
export function getErrorMessage(error: unknown): string {
  if (error instanceof CloudFailure) return error.message || Strings('requestFailed');
  if (isNativeFailure(error)) logCommandFailure('showError', error);
  else if (error !== REQUEST_TIMEOUT_KEY) reportThrownValue(error);
  return Strings('requestFailed');
}

/** Shows an error to the user, unless the request belongs to a previous user who has logged out. */
export function showError(error: unknown, toast = toastShort): void {
  if (!(error instanceof LoggedOutFailure)) toast(getErrorMessage(error));
}
