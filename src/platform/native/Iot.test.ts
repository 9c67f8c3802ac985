/*
 * Checks what the operations of `Iot` pass on to the native modules. A mock replaces the native
 * modules with one recorder, which adds the name and arguments of each call to `mockCalls`, and
 * the tests read the latest entry. This covers default arguments, converted paths, operations that
 * return no promise, and the values added to database requests.
 */
import { DataCache } from '../DataCache';
import { Iot } from './Iot';

/**
 * Jest moves `jest.mock` above the imports, and its factory may use outside variables only if
 * their names begin with `mock`. The array is accessed when a recorded function is called, not
 * when the factory runs.
 */
const mockCalls: [string, ...unknown[]][] = [];

jest.mock('./modules', () => {
  // Reading a property gives an async function that records its own name. It runs synchronously up
  // to the end of `push`, so `lastCall` can be read without awaiting the operation.
  const recorder = new Proxy(
    {},
    {
      get:
        (_, name: string) =>
        async (...args: unknown[]) =>
          mockCalls.push([name, ...args]),
    },
  );
  return {
    ...jest.requireActual('./modules'),
    nativeModules: new Proxy({}, { get: () => recorder }),
  };
});

const lastCall = () => mockCalls.at(-1);

it.each([
  [() => Iot.devicesManager.setLanguageType('aa'), ['setLanguageType', 'aa', '']],
  [() => Iot.devicesManager.setCardInfo('aa', '0,5'), ['setCardInfo', 'aa', true, 10, '0,5']],
  [() => Iot.devicesManager.setCardInfo('aa', '0,5', false, 3), ['setCardInfo', 'aa', false, 3, '0,5']],
  [() => Iot.devicesManager.connectBleDevice('aa', 1), ['connectBleDevice', 'aa']],
  [() => Iot.devicesManager.deleteFile('', '/a'), ['deleteFile', '', '/a']],
  [
    () => Iot.appManager.uploadImage({}, 'file:///my%20photo.jpg', 'image/jpeg', 'https://images', 'token'),
    ['uploadImage', {}, '/my photo.jpg', 'image/jpeg', 'https://images', 'token'],
  ],
])('calls the native module with the right arguments: %s', (callOperation, expected) => {
  callOperation();
  expect(lastCall()).toEqual(expected);
});

it.each([
  ['reactLog', () => Iot.appManager.reactLog('Tag', 'text')],
  ['startAutomatically', () => Iot.appManager.startAutomatically()],
  ['cancelScan', () => Iot.devicesManager.cancelScan()],
  ['openHealthConnectSettings', () => Iot.healthConnectManager.openHealthConnectSettings()],
])('%s returns without waiting for the native module', (name, callOperation) => {
  // The recorder itself returns a promise, so undefined shows that the operation doesn't pass it
  // on.
  expect(callOperation()).toBeUndefined();
  expect(lastCall()?.[0]).toBe(name);
});

it("adds the cloud's URL and key to requests, without changing the caller's object", () => {
  const request = { requestId: 'mine', vmToken: 'vm' };
  void Iot.dataStoreManager.queryConditionDatas(request);
  const [name, firstRequest] = lastCall() ?? [];
  expect(name).toBe('queryConditionData');
  expect(firstRequest).toMatchObject({
    baseUrl: expect.stringMatching(/^http:\/\/localhost:\d+$/),
    vmkeyId: expect.stringMatching(/^\w{32}$/),
  });
  expect(request.requestId).toBe('mine');

  // The host is read from the cache for each request, so the second request uses the new one.
  DataCache.getInstance().loginHost = 'eu.example';
  void Iot.dataStoreManager.queryUserMotionStaticDatas(request);
  const secondRequest = lastCall()?.[1];
  expect(secondRequest).toMatchObject({ baseUrl: 'http://eu.example', vmtoken: 'vm' });
  expect(secondRequest).not.toMatchObject({ requestId: (firstRequest as { requestId: string }).requestId });
});

it('requests each type of statistics with the operation of the same name', () => {
  // These two don't fit the comparison: `syncData` takes a user ID instead of a request, and
  // `queryConditionDatas` calls a native method without the final "s".
  const { syncData: _, queryConditionDatas: __, ...queries } = Iot.dataStoreManager;
  const calledOperations = Object.values(queries).map((query) => {
    void query({});
    return lastCall()?.[0];
  });
  expect(calledOperations).toEqual(Object.keys(queries));
});
