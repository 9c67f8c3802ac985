/*
 * Checks how `watchOwnership` interprets cloud responses, which `mockRequest` supplies instead of
 * the network.
 */
import { mockRequest } from '../../cloud/testing';
import { LOGIN_INFO } from '../testing';
import { BindOwner, watchOwnership } from './watchOwnership';

jest.mock('../../cloud/VmWatchFetchAccess');

// A number and its text form count as the same owner. 0 is a real answer, while null and an empty
// text match no owner and make the request fail.
it.each([
  [1, BindOwner.self],
  ['1', BindOwner.self],
  ['0', BindOwner.none],
  [null, 'no answer'],
  ['', 'no answer'],
])('reads the owner of a watch from the response %j', async (data, owner) => {
  mockRequest('_isDeviceBound', () => data as number);
  expect(await watchOwnership.requestOwner('aa', LOGIN_INFO).catch(() => 'no answer')).toBe(owner);
});

it('leaves out watches without a MAC address or product ID', async () => {
  const watch = { mac: 'aa', pid: 7 };
  const invalidWatches = [null, { pid: 7 }, { mac: 5, pid: 7 }, { mac: '', pid: 7 }, { mac: 'bb' }];
  mockRequest('_onGetDeviceListUrl', () => [...invalidWatches, watch] as never);
  expect(await watchOwnership.requestWatches(LOGIN_INFO)).toEqual([watch]);
});
