import { LOGIN_INFO } from '../testing';
import { BindOwner, watchOwnership } from './watchOwnership';

let mockData: unknown;
const mockRespond = (_: object, onSuccess: (reply: object) => void) =>
  onSuccess({ code: 2000, data: mockData });

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _isDeviceBound = mockRespond;
    _onGetDeviceListUrl = mockRespond;
    _onCheckClientIdUrl = mockRespond;
  },
}));

it.each([
  [1, BindOwner.self],
  ['1', BindOwner.self],
  ['0', BindOwner.none],
  [null, 'no answer'],
  ['', 'no answer'],
])('reads the owner of a watch from the response %j', async (data, owner) => {
  mockData = data;
  expect(await watchOwnership.requestOwner('aa', LOGIN_INFO).catch(() => 'no answer')).toBe(owner);
});

it.each([true, false, null])(
  'reads from the response %j whether the user is logged in here',
  async (data) => {
    mockData = data;
    expect(await watchOwnership.isLoggedInHere(LOGIN_INFO).catch(() => null)).toBe(data);
  },
);

it('leaves out watches without a MAC address or product ID', async () => {
  const watch = { mac: 'aa', pid: 7 };
  mockData = [null, { pid: 7 }, { mac: 'bb' }, watch];
  expect(await watchOwnership.requestWatches(LOGIN_INFO)).toEqual([watch]);
});
