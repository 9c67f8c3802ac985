import { Strings, StringsWithParams } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { formatDate } from '../../platform/dates/calendar';
import { getErrorCode } from './CloudFailure';

const ACCOUNT_LOCKED_CODE = 1014;
const WATCH_TAKEN_CODES = [3003, 5001];

const MESSAGE_KEYS: Readonly<Record<number, TranslationKey>> = {
  1000: 'accountNotExist',
  1001: 'accountNotActivated',
  1002: 'accountRegistered',
  406: 'accountRegistered',
  1003: 'passwordError',
  1004: 'requestException',
  1005: 'requestException',
  1006: 'registrationFailed',
  1007: 'verificationCodeError',
  427: 'verificationCodeError',
  1008: 'mobileAlreadyExists',
  1009: 'usernameAlreadyExists',
  1010: 'mailboxAlreadyExists',
  1011: 'incorrectMailbox',
  1012: 'permissionDenied',
  403: 'permissionDenied',
  1015: 'accountPermanentLock',
  1016: 'verificationCodeExpired',
  1018: 'codeObtainedFrequently',
  2001: 'serverError',
  2002: 'parameterError',
  422: 'parameterError',
  2003: 'certificationExpired',
  2004: 'accountpasswordError',
  401: 'accountpasswordError',
  3003: 'device_bound',
  3100: 'unknownNetworkType',
  5001: 'device_bound',
};

const NETWORK_ERROR_CODES = [404, 405, 426, 500];
/** Codes that the cloud returns while it is out of order or overloaded. */
const TEMPORARY_ERROR_CODES = [...NETWORK_ERROR_CODES, 429, 2001];

interface ErrorDetails {
  code?: number | string;
  /** Timestamp until which the account is locked, in milliseconds. */
  msg?: number | string;
}

/** Whether the code means that the watch belongs to another account. Callers that add a watch check this themselves. */
export function isWatchTaken(code: unknown): boolean {
  return WATCH_TAKEN_CODES.includes(Number(code));
}

/** Whether the cloud has rejected the request. False for timeouts and temporary errors. */
export function isRejected(failure: unknown): boolean {
  const code = getErrorCode(failure);
  return code !== undefined && !TEMPORARY_ERROR_CODES.includes(Number(code));
}

/** Returns the error message for the user, in the language of the app. */
export function getCloudErrorMessage(response: ErrorDetails): string {
  const code = Number(response.code);
  if (code === ACCOUNT_LOCKED_CODE) return getAccountLockedMessage(response.msg);
  const key = MESSAGE_KEYS[code];
  if (key) return Strings(key);

  const text = JSON.stringify(response);
  if (text.includes('Network Error')) return Strings('network_error');
  if (text.includes('timeout')) return Strings('requestTimeout');
  if (code === 429) return Strings('user_request_too_many_time');
  if (NETWORK_ERROR_CODES.includes(code)) return `${Strings('network_error')}${code}`;
  return Strings('requestFailed');
}

function getAccountLockedMessage(lockedUntil: ErrorDetails['msg']): string {
  const lockEndTime = Number.parseFloat(String(lockedUntil));
  if (Number.isNaN(lockEndTime)) return Strings('accountLocked');
  const time = formatDate(lockEndTime, 'YYYY-MM-DD HH:mm:ss');
  return `${Strings('accountLocked')}\n${StringsWithParams('retryAfter', { s: time })}`;
}
