import { Strings } from '../i18n/lookup';
import { DataCache } from '../platform/DataCache';
import { appEvents } from '../platform/events';
import type { OnFailure, OnResponse, SessionParams } from './access/requestHelpers';
import { needsNewTokens } from './endSession';
import { CloudFailure, type CloudResponse } from './http';
import { omitNulls } from './omitNulls';
import { renewSession } from './renewSession';
import { getCurrentSession, type UserSession } from './UserSession';

/** A method of `VmWatchFetchAccess`. */
export type CloudRequest<Params extends SessionParams, Data> = (
  params: Params,
  onSuccess: OnResponse<Data>,
  onFailure: OnFailure,
) => void;

/** The parameters that the caller passes. The tokens and the phone's ID come from the stored session. */
type RequestParams<Params extends SessionParams> = Omit<
  Params,
  'jwtToken' | 'vmtoken' | 'refreshToken' | 'clientId'
>;

const SUCCESS_CODES: readonly unknown[] = [2000, '200'];

/**
 * Sends a request for the current user and returns the data of the response. `getResult` selects what the caller needs.
 * If the response lacks it, the request fails. Every error is a `CloudFailure` with a message for the user.
 *
 * If the tokens have expired, they are renewed and the request is sent once more. If the session has ended, the event
 * "SessionExpired" is emitted.
 */
export function callCloud<Params extends SessionParams, Data, Result = Data>(
  request: CloudRequest<Params, Data>,
  params: RequestParams<Params>,
  getResult?: (data: Data) => Result,
): Promise<Result> {
  return callCloudAs(getCurrentSession(), request, params, getResult);
}

/**
 * Like `callCloud`, for a caller that has awaited something else since the user's action. If that user's session has
 * ended, the request fails with a `LoggedOutFailure`, if possible without being sent. A successful response still
 * counts.
 */
export async function callCloudAs<Params extends SessionParams, Data, Result = Data>(
  session: UserSession,
  request: CloudRequest<Params, Data>,
  params: RequestParams<Params>,
  getResult?: (data: Data) => Result,
): Promise<Result> {
  session.assertActive();
  const cache = DataCache.getInstance();
  const { jwtToken } = cache.autoLoginCache;
  let response: CloudResponse<Data>;
  try {
    response = await sendRequest(request, params);
  } catch (failure) {
    session.assertActive();
    if (!isTokenFailure(failure)) throw failure;
    // Another request may have renewed the tokens in the meantime.
    if (cache.autoLoginCache.jwtToken === jwtToken) await renewTokens(session, failure);
    response = await sendRequest(request, params);
  }
  const data = omitNulls(response.data);
  try {
    return getResult ? getResult(data) : (data as unknown as Result);
  } catch {
    throw new CloudFailure({ message: Strings('serverError') });
  }
}

const isTokenFailure = (failure: unknown): failure is CloudFailure =>
  failure instanceof CloudFailure && needsNewTokens(failure.code);

async function renewTokens(session: UserSession, { response }: CloudFailure): Promise<void> {
  const renewal = await renewSession();
  if (renewal === 'ended') appEvents.emit('SessionExpired');
  session.assertActive();
  // The cloud's message is about a wrong password, although the user hasn't entered one.
  if (renewal !== 'renewed') throw new CloudFailure({ ...response, message: Strings('network_error') });
}

/** For `getResult`: returns the list in the response, or an empty one if it's missing. */
export function getList<Item>(data: { list?: Item[] } | undefined): Item[] {
  return data?.list ?? [];
}

/** For `getResult`: returns a required value. Throws an error if it's missing. */
export function requireValue<Value>(value: Value | null | undefined): Value {
  if (value === undefined || value === null) throw new Error('The response lacks a required value.');
  return value;
}

function sendRequest<Params extends SessionParams, Data>(
  request: CloudRequest<Params, Data>,
  params: RequestParams<Params>,
) {
  const { jwtToken, vmtoken, refreshToken, clientId } = DataCache.getInstance().autoLoginCache;
  const tokens = { jwtToken, vmtoken, refreshToken, clientId };
  return new Promise<CloudResponse<Data>>((resolve, reject) =>
    request(
      { ...tokens, ...params } as unknown as Params,
      // Some error responses arrive as successful ones, so the code is checked.
      (response) =>
        SUCCESS_CODES.includes(response.code) ? resolve(response) : reject(new CloudFailure(response)),
      reject,
    ),
  );
}
