/*
 * Checks how `watchAccount` reads cloud replies, with each mocked request answering at once with
 * the current `mockData`.
 */
import { LOGIN } from '../testing';
import { BindOwner, watchAccount } from './watchAccount';

let mockData: unknown;
const mockAnswer = (_: object, ok: (reply: object) => void) => ok({ code: 2000, data: mockData });

// Jest moves this call above the imports. The fields read `mockAnswer` only when an instance is
// created, which happens at each request, after the constant exists.
jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _isDeviceBound = mockAnswer;
    _onGetDeviceListUrl = mockAnswer;
    _onCheckClientIdUrl = mockAnswer;
  },
}));

it.each([
  [1, BindOwner.self],
  ['1', BindOwner.self],
  ['0', BindOwner.none],
  [null, 'no answer'],
  ['', 'no answer'],
])('takes %j for whose a watch is', async (data, owner) => {
  mockData = data;
  expect(await watchAccount.ownerOf('aa', LOGIN).catch(() => 'no answer')).toBe(owner);
});

// `false` is a valid answer, not a missing one.
it.each([true, false, null])('takes %j for whether the account is signed in here', async (data) => {
  mockData = data;
  expect(await watchAccount.isSignedInHere(LOGIN).catch(() => null)).toBe(data);
});

it('leaves out of the list what nobody could connect', async () => {
  const watch = { mac: 'aa', pid: 7 };
  mockData = [null, { pid: 7 }, { mac: 'bb' }, watch];
  expect(await watchAccount.watches(LOGIN)).toEqual([watch]);
});
