import { Strings } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { CloudFailure, type CloudResponse } from '../http';
import UrlUtils, { X_VM_TOKEN_ID } from '../UrlUtils';

export const APP_VERSION = '2.2.15';

/** Parameters from the session. Each request uses those that it needs. */
export interface SessionParams {
  jwtToken?: string;
  vmtoken?: string;
  refreshToken?: string;
  /** The phone's ID. */
  clientId?: string;
  userId?: string | number;
}

export type OnResponse<Data = unknown> = (response: CloudResponse<Data>) => void;
export type OnFailure = (failure: CloudFailure) => void;

/** Calls `onSuccess` or `onFailure` when the request ends. The type of the response isn't checked. */
export function runCallbacks<Data>(
  responsePromise: Promise<CloudResponse>,
  onSuccess?: OnResponse<Data>,
  onFailure?: OnFailure,
): void {
  void responsePromise.then(
    (response) => onSuccess?.(response as CloudResponse<Data>),
    (failure: CloudFailure) => onFailure?.(failure),
  );
}

/** Encrypts a personal value for the cloud. Throws an error if that fails, so that nothing is sent. */
export async function encryptValue(text: string | undefined): Promise<string> {
  try {
    return await withTimeout(DEFAULT_TIMEOUT_MS, Iot.appManager.aesEncrypt(text ?? ''));
  } catch {
    throw new CloudFailure({ message: Strings('requestFailed') });
  }
}

/** Encrypts each field. Empty strings stay empty, because they mean that a value isn't set. */
export async function encryptFields<Fields extends object>(fields: Fields): Promise<Fields> {
  const entryPromises = Object.entries(fields).map(async ([field, text]) => [
    field,
    text && (await encryptValue(text)),
  ]);
  return Object.fromEntries(await Promise.all(entryPromises));
}

export const JSON_HEADER = { 'Content-Type': 'application/json' };
export const FORM_HEADER = { 'Content-Type': 'application/x-www-form-urlencoded' };
export const MULTIPART_HEADER = { 'Content-Type': 'multipart/form-data' };

export const createRequestIdHeader = () => ({ 'X-VM-RequestId': UrlUtils._getRequestID() });
export const KEY_ID_HEADER = { 'X-VM-KeyId': X_VM_TOKEN_ID };
export const getClientIdHeader = ({ clientId }: SessionParams) => ({ 'X-VM-ClientId': clientId });
export const getJwtTokenHeader = ({ jwtToken }: SessionParams) => ({ 'X-jwtToken': jwtToken });
export const getTokenHeaders = (session: SessionParams) => ({
  ...getJwtTokenHeader(session),
  'X-VM-jwtToken': session.vmtoken,
});

/** The headers that most requests need. */
export const getStandardHeaders = (session: SessionParams) => ({
  ...JSON_HEADER,
  ...createRequestIdHeader(),
  ...KEY_ID_HEADER,
  ...getTokenHeaders(session),
});
export const getHeadersWithClientId = (session: SessionParams) => ({
  ...getStandardHeaders(session),
  ...getClientIdHeader(session),
});

/** Returns the parameters without those of the session, for requests that send them unchanged. */
export function omitSessionFields(params: SessionParams): Record<string, unknown> {
  const { jwtToken, vmtoken, refreshToken, clientId, userId, ...otherFields } = params;
  return otherFields;
}
