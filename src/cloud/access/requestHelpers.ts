import { Strings } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { CloudFailure, type CloudResponse } from '../http';
import UrlUtils, { X_VM_TOKEN_ID } from '../UrlUtils';

export const APP_VERSION = '2.2.15';

/** What callers know of the session; each method takes what it needs. */
export interface SessionParams {
  jwtToken?: string;
  vmtoken?: string;
  refreshToken?: string;
  /** The phone's identifier. */
  clientId?: string;
  userId?: string | number;
}

export type OnResponse<Data = unknown> = (reply: CloudResponse<Data>) => void;
export type OnFailure = (failure: CloudFailure) => void;

/** Hands the end of a request to the callbacks that there are. What an endpoint answers is taken on trust. */
export function answer<Data>(
  request: Promise<CloudResponse>,
  onSuccess?: OnResponse<Data>,
  onFailure?: OnFailure,
): void {
  void request.then(
    (reply) => onSuccess?.(reply as CloudResponse<Data>),
    (failure: CloudFailure) => onFailure?.(failure),
  );
}

/** A personal value as the cloud wants it. Where it can't be enciphered, the request fails unsent. */
export async function encryptValue(text: string | undefined): Promise<string> {
  try {
    return await withTimeout(DEFAULT_TIMEOUT_MS, Iot.appManager.aesEncrypt(text ?? ''));
  } catch {
    throw new CloudFailure({ message: Strings('requestFailed') });
  }
}

/** The same for each field. An empty text says that something isn't set, and needs no cipher. */
export async function encryptFields<Fields extends object>(fields: Fields): Promise<Fields> {
  const values = Object.entries(fields).map(async ([field, text]) => [
    field,
    text && (await encryptValue(text)),
  ]);
  return Object.fromEntries(await Promise.all(values));
}

export const JSON_TYPE = { 'Content-Type': 'application/json' };
export const FORM_TYPE = { 'Content-Type': 'application/x-www-form-urlencoded' };
export const MULTIPART_TYPE = { 'Content-Type': 'multipart/form-data' };

export const requestId = () => ({ 'X-VM-RequestId': UrlUtils._getRequestID() });
export const keyId = { 'X-VM-KeyId': X_VM_TOKEN_ID };
export const client = ({ clientId }: SessionParams) => ({ 'X-VM-ClientId': clientId });
export const sessionToken = ({ jwtToken }: SessionParams) => ({ 'X-jwtToken': jwtToken });
export const bothTokens = (session: SessionParams) => ({
  ...sessionToken(session),
  'X-VM-jwtToken': session.vmtoken,
});

/** What most endpoints want to know. */
export const standard = (session: SessionParams) => ({
  ...JSON_TYPE,
  ...requestId(),
  ...keyId,
  ...bothTokens(session),
});
export const standardWithClient = (session: SessionParams) => ({ ...standard(session), ...client(session) });

/** What the caller gives besides the session, for endpoints that take it as it comes. */
export function ownFields(params: SessionParams): Record<string, unknown> {
  const { jwtToken, vmtoken, refreshToken, clientId, userId, ...fields } = params;
  return fields;
}
