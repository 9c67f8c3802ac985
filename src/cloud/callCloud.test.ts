/*
 * Runs callCloud and callCloudAs against a fake request to check token renewal, the change of
 * users, error replies and the removal of nulls. The stored tokens decide how the fake request
 * answers: each test starts with the "old" ones, which it rejects, so a test reaches success with
 * it only after "good" tokens are in the cache. The request mock, the cache and the session are
 * shared, so they are set up again before each test.
 */
import { DataCache } from '../platform/DataCache';
import { appEvents } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import type { OnFailure, OnResponse, SessionParams } from './access/requestHelpers';
import { callCloud, callCloudAs, getList, requireValue } from './callCloud';
import { CloudFailure } from './http';
import { mockRequest } from './testing';
import { getCurrentSession, LoggedOutFailure, startUserSession } from './UserSession';

jest.mock('./VmWatchFetchAccess');

const cache = DataCache.getInstance();
const createTokens = (name: string) => ({
  jwtToken: `j-${name}`,
  vmtoken: `v-${name}`,
  refreshToken: `r-${name}`,
});
const refreshTokens = mockRequest('_onRefreshToken', () => createTokens('new'));
const onSessionExpired = jest.fn();

/** Accepts only the tokens called "good". */
const respond = (
  params: SessionParams & { mac: string },
  onSuccess: OnResponse<{ name: string }>,
  onFailure: OnFailure,
) => {
  // Repeats the MAC as the name, so that a test can tell which request a result belongs to.
  if (params.jwtToken === 'j-good') onSuccess({ code: 2000, message: '', data: { name: params.mac } });
  else onFailure(new CloudFailure({ code: 2004, message: 'old' }));
};
const requestWatches = jest.fn(respond);

beforeEach(async () => {
  await cache.whenLoaded;
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  // The reset also drops one-time implementations that a test left unused, and the default answer
  // with them, so that is set again.
  requestWatches.mockReset().mockImplementation(respond);
  onSessionExpired.mockReset();
  startUserSession();
  cache.autoLoginCache = { ...createTokens('old'), clientId: 'phone', timeStamp: 1, third_token: '' };
});

const subscription = appEvents.addListener('SessionExpired', onSessionExpired);
afterAll(() => subscription.remove());

it('renews expired tokens once for several requests, and then repeats the requests', async () => {
  // The timer keeps the renewal pending until both requests have been rejected, so the second one
  // has to share it.
  refreshTokens.mockReturnValue(new Promise((resolve) => setTimeout(resolve, 0, createTokens('good'))));
  const resultsPromise = Promise.all([
    callCloud(requestWatches, { mac: 'a' }),
    callCloud(requestWatches, { mac: 'b' }),
  ]);
  await expect(resultsPromise).resolves.toEqual([{ name: 'a' }, { name: 'b' }]);
  expect(refreshTokens).toHaveBeenCalledTimes(1);
  // The last call is the repeat for "b". The phone's ID comes from the cache and survives the
  // renewal, while the other cached fields, such as timeStamp, aren't passed on.
  expect(requestWatches.mock.calls.at(-1)?.[0]).toEqual({
    ...createTokens('good'),
    clientId: 'phone',
    mac: 'b',
  });
});

it('uses tokens that were renewed during a rejected request', async () => {
  requestWatches.mockImplementationOnce((_params, _ok, onFailure) => {
    // The cached token is now j-good instead of the j-old that callCloudAs noted before sending,
    // so it skips the renewal and repeats the request at once.
    cache.autoLoginCache = { ...cache.autoLoginCache, ...createTokens('good') };
    onFailure(new CloudFailure({ code: 2004, message: 'old' }));
  });
  await expect(callCloud(requestWatches, { mac: 'a' })).resolves.toEqual({ name: 'a' });
  expect(refreshTokens).not.toHaveBeenCalled();
});

it('sends no request for the previous user once another user has logged in, but accepts late responses', async () => {
  const session = getCurrentSession();
  const responders: (() => void)[] = [];
  const respondLater: typeof respond = (_params, onSuccess, onFailure) => {
    // Each request adds two entries: 0 and 1 are success and failure for "a", 2 and 3 the same for
    // "b".
    responders.push(() => onSuccess({ code: 2000, message: '', data: { name: 'taken' } }));
    responders.push(() => onFailure(new CloudFailure({ code: 2004, message: 'old' })));
  };
  requestWatches.mockImplementationOnce(respondLater).mockImplementationOnce(respondLater);
  const [acceptedRequest, rejectedRequest] = [
    callCloud(requestWatches, { mac: 'a' }),
    callCloud(requestWatches, { mac: 'b' }),
  ];
  startUserSession();
  // With these tokens a repeat of "b" would succeed in the new user's name. Only the session check
  // after the rejection prevents that.
  cache.autoLoginCache = { ...cache.autoLoginCache, ...createTokens('good') };
  responders[0]?.();
  responders[3]?.();
  await expect(acceptedRequest).resolves.toEqual({ name: 'taken' });
  await expect(rejectedRequest).rejects.toThrow(LoggedOutFailure);
  await expect(callCloudAs(session, requestWatches, { mac: 'c' })).rejects.toThrow(LoggedOutFailure);
  // The two calls are the first attempts for "a" and "b". Neither a repeat of "b" nor the request
  // for "c" was sent.
  expect(requestWatches).toHaveBeenCalledTimes(2);
});

it.each([
  ['keeps the session if the renewal gets no response', { message: 'timeout' }, 0, /^Network/],
  ['ends the session if the renewal is rejected', { code: 401, message: '' }, 1, /sign in again/],
])('%s', async (_, errorResponse, expiredCount, message) => {
  jest.spyOn(Iot.devicesManager, 'disConnectAllDevice').mockResolvedValue(undefined);
  jest.spyOn(Iot.devicesManager, 'onDestory').mockResolvedValue(undefined);
  refreshTokens.mockRejectedValue(new CloudFailure(errorResponse));
  await expect(callCloud(requestWatches, { mac: 'a' })).rejects.toThrow(message);
  expect(requestWatches).toHaveBeenCalledTimes(1);
  expect(onSessionExpired).toHaveBeenCalledTimes(expiredCount);
});

it.each<[string, object]>([
  ['an error code in a successful response', { code: 5001, message: 'taken', data: { list: [] } }],
  ['a response without the required field', { code: 2000, message: '', data: {} }],
  ['an empty response', { code: 2000, message: '', data: null }],
  ['a response with null in the required field', { code: 2000, message: '', data: { list: null } }],
])('fails with a message after %s', async (_, reply) => {
  const request = (_params: SessionParams, onSuccess: OnResponse<{ list: string[] }>) =>
    onSuccess(reply as Parameters<typeof onSuccess>[0]);
  // Turns the rejection into a value. If the call succeeded by mistake, the list would have no
  // message and the check below would fail.
  const failure: CloudFailure = await callCloud(request, {}, ({ list }) => requireValue(list)).catch(
    (error) => error,
  );
  expect(failure.message).toEqual(expect.stringMatching(/taken|error/i));
});

// In count_step, the null at index 0 stays, so the day keeps index 1; in days it is dropped and
// the day moves to index 0. A heat of 0 is a value and stays.
it('removes null, except from lists in which the index stands for a day or an hour', async () => {
  const day = { steps: null, heat: 0 };
  const data = { steps: null, days: [null, day], count_step: [null, day], forecast24hours: [null, day] };
  const request = (_params: SessionParams, onSuccess: OnResponse<object>) =>
    onSuccess({ code: 2000, message: '', data });
  await expect(callCloud(request, {})).resolves.toStrictEqual({
    days: [{ heat: 0 }],
    count_step: [null, { heat: 0 }],
    forecast24hours: [null, { heat: 0 }],
  });
  await expect(callCloud(request, {}, getList)).resolves.toEqual([]);
});
