import type { OnFailure, OnResponse } from './access/requestHelpers';
import * as cloudAccess from './VmWatchFetchAccess';

type Requests = Omit<cloudAccess.VmWatchFetchAccess, `${string}Access`>;

// biome-ignore lint/suspicious/noExplicitAny: the response has no type in the app, either
type Untyped = any;

/** A test only has to return the fields that it needs. */
type Incomplete<Data> = Data extends object ? { [Key in keyof Data]?: Incomplete<Data[Key]> } : Data;

/** The params of a request, and the data of its response. */
type Exchange<Name extends keyof Requests> =
  Required<Parameters<Requests[Name]>> extends [...infer Params, OnResponse<infer Data>, OnFailure]
    ? { params: Params; data: unknown extends Data ? Untyped : Incomplete<Data> }
    : never;

type DataOrPromise<Name extends keyof Requests> = Exchange<Name>['data'] | Promise<Exchange<Name>['data']>;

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
  getData: (...params: Exchange<Name>['params']) => DataOrPromise<Name>,
) {
  const mock = jest.fn<DataOrPromise<Name>, Exchange<Name>['params']>();
  const addMock = () => getRequestMocks().set(name, mock.mockReset().mockImplementation(getData) as never);
  if (expect.getState().currentTestName) addMock();
  else beforeEach(addMock);
  return mock;
}

/** Undefined if the test file doesn't mock the requests. */
const { requestMocks } = cloudAccess as unknown as Partial<typeof import('./__mocks__/VmWatchFetchAccess')>;

beforeEach(() => requestMocks?.clear());

function getRequestMocks() {
  if (!requestMocks) throw new Error("The test file needs the line jest.mock('…/cloud/VmWatchFetchAccess').");
  return requestMocks;
}
