import { Strings } from '../../i18n/lookup';
import { inTime, PATIENCE } from '../../platform/inTime';
import { Iot } from '../../platform/native/Iot';
import { CloudFailure, type CloudResponse } from '../http';
import UrlUtils, { X_VM_TOKEN_ID } from '../UrlUtils';

export const APP_VERSION = '2.2.15';

/** What callers know of the session; each method takes what it needs. */
export interface Session {
  jwtToken?: string;
  vmtoken?: string;
  refreshToken?: string;
  /** The phone's identifier. */
  clientId?: string;
  userId?: string | number;
}

export type OnReply<Data = unknown> = (reply: CloudResponse<Data>) => void;
export type OnFailure = (failure: CloudFailure) => void;

/** Hands the end of a request to the callbacks that there are. What an endpoint answers is taken on trust. */
export function answer<Data>(
  request: Promise<CloudResponse>,
  onSuccess?: OnReply<Data>,
  onFailure?: OnFailure,
): void {
  void request.then(
    (reply) => onSuccess?.(reply as CloudResponse<Data>),
    (failure: CloudFailure) => onFailure?.(failure),
  );
}

/** A personal value as the cloud wants it. Where it can't be enciphered, the request fails unsent. */
export async function enciphered(text: string | undefined): Promise<string> {
  try {
    return await inTime(PATIENCE, Iot.appManager.aesEncrypt(text ?? ''));
  } catch {
    throw new CloudFailure({ message: Strings('requestFailed') });
  }
}

/** The same for each field. An empty text says that something isn't set, and needs no cipher. */
export async function encipheredFields<Fields extends object>(fields: Fields): Promise<Fields> {
  const values = Object.entries(fields).map(async ([field, text]) => [
    field,
    text && (await enciphered(text)),
  ]);
  return Object.fromEntries(await Promise.all(values));
}

export const JSON_TYPE = { 'Content-Type': 'application/json' };
export const FORM_TYPE = { 'Content-Type': 'application/x-www-form-urlencoded' };
export const MULTIPART_TYPE = { 'Content-Type': 'multipart/form-data' };

export const requestId = () => ({ 'X-VM-RequestId': UrlUtils._getRequestID() });
export const keyId = { 'X-VM-KeyId': X_VM_TOKEN_ID };
export const client = ({ clientId }: Session) => ({ 'X-VM-ClientId': clientId });
export const sessionToken = ({ jwtToken }: Session) => ({ 'X-jwtToken': jwtToken });
export const bothTokens = (session: Session) => ({
  ...sessionToken(session),
  'X-VM-jwtToken': session.vmtoken,
});

/** What most endpoints want to know. */
export const standard = (session: Session) => ({
  ...JSON_TYPE,
  ...requestId(),
  ...keyId,
  ...bothTokens(session),
});
export const standardWithClient = (session: Session) => ({ ...standard(session), ...client(session) });

/** What the caller gives besides the session, for endpoints that take it as it comes. */
export function ownFields(params: Session): Record<string, unknown> {
  const { jwtToken, vmtoken, refreshToken, clientId, userId, ...fields } = params;
  return fields;
}
