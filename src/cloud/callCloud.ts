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

/** What a caller still has to say. The session's own fields come from the stored session. */
type RequestParams<Params extends SessionParams> = Omit<
  Params,
  'jwtToken' | 'vmtoken' | 'refreshToken' | 'clientId'
>;

const SUCCESS_CODES: readonly unknown[] = [2000, '200'];

/**
 * Asks the cloud in the name of whoever is signed in, and gives the reply's data. `take` picks from it what the caller
 * needs: a reply that lacks it is a failure like any other. Every failure is a `CloudFailure` with a message for the
 * user.
 *
 * Where the session has grown old, the request is repeated once with new tokens. Where it has ended, everybody
 * hears "SessionExpired".
 */
export function callCloud<Params extends SessionParams, Data, Result = Data>(
  request: CloudRequest<Params, Data>,
  params: RequestParams<Params>,
  getResult?: (data: Data) => Result,
): Promise<Result> {
  return callCloudAs(getCurrentSession(), request, params, getResult);
}

/**
 * The same for whoever had waited for something else before it came to the request. Once their time is over it fails
 * with `SignedOut`, and unsent if possible; what the cloud has answered holds.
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
    if (!(failure instanceof CloudFailure && needsNewTokens(failure.code))) throw failure;
    // Another request may have brought new tokens while this one was under way.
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

async function renewTokens(session: UserSession, failure: CloudFailure): Promise<void> {
  const renewal = await renewSession();
  if (renewal === 'ended') appEvents.emit('SessionExpired');
  session.assertActive();
  // The cloud's own words are about a password, which the user hasn't entered.
  if (renewal !== 'renewed') throw new CloudFailure({ ...failure.reply, message: Strings('network_error') });
}

/** For `take`: the reply's list. One that is left out is empty. */
export function getList<Item>(data: { list?: Item[] } | undefined): Item[] {
  return data?.list ?? [];
}

/** For `take`: what no usable reply lacks. */
export function requireValue<Value>(value: Value | null | undefined): Value {
  if (value === undefined || value === null) throw new Error('The reply lacks a field.');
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
      // Some refusals come as replies.
      (response) =>
        SUCCESS_CODES.includes(response.code) ? resolve(response) : reject(new CloudFailure(response)),
      reject,
    ),
  );
}
