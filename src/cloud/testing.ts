import type { OnFailure, OnResponse } from './access/requestHelpers';
import * as cloudAccess from './VmWatchFetchAccess';

type Requests = Omit<cloudAccess.VmWatchFetchAccess, `${string}Access`>;

/** What the app sends with a request, and the data of the response. */
type Exchange<Name extends keyof Requests> =
  Required<Parameters<Requests[Name]>> extends [...infer Params, OnResponse<infer Data>, OnFailure]
    ? { params: Params; data: Data }
    : never;

/**
 * Mocks a request to the cloud. `getData` gets the params of the request and returns the data of the response. The test
 * file needs the line `jest.mock('…/cloud/VmWatchFetchAccess')`.
 *
 * In a test, this mocks the request until the test ends. Outside of tests, it mocks the request for each test of the
 * file. Returns a Jest mock with the calls of the current test. To let a request fail, call `mockRejectedValueOnce` with
 * a `CloudFailure`.
 */
export function mockRequest<Name extends keyof Requests>(
  name: Name,
  getData: (...params: Exchange<Name>['params']) => Exchange<Name>['data'] | Promise<Exchange<Name>['data']>,
) {
  const mock = jest.fn<Promise<Exchange<Name>['data']>, Exchange<Name>['params']>();
  const addMock = () => {
    mock.mockReset().mockImplementation(async (...params) => getData(...params));
    getRequestMocks().set(name, mock as never);
  };
  if (expect.getState().currentTestName) addMock();
  else beforeEach(addMock);
  return mock;
}

beforeEach(() => getRequestMocks().clear());

function getRequestMocks() {
  const { requestMocks } = cloudAccess as unknown as typeof import('./__mocks__/VmWatchFetchAccess');
  if (!requestMocks) throw new Error("The test file needs the line jest.mock('…/cloud/VmWatchFetchAccess').");
  return requestMocks;
}
