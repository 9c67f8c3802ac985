type RequestMock = (...params: unknown[]) => unknown;
type Callback = (result: unknown) => void;

/** By name, the requests that the current test has mocked with `mockRequest`. */
export const requestMocks = new Map<string, RequestMock>();

/** Replaces the requests to the cloud in tests. Requests that the test hasn't mocked throw an error. */
export const VmWatchFetchAccess = function VmWatchFetchAccess() {
  return new Proxy({}, { get: (_, name: string) => createRequest(name) });
};

const isCallback = (arg: unknown): arg is Callback => typeof arg === 'function';

/** Looks up the mock only when the request is sent, because the app may get the request before the test mocks it. */
const createRequest =
  (name: string) =>
  (...args: unknown[]): void => {
    const mock = requestMocks.get(name);
    if (!mock) {
      const message = `The test has to mock this request: mockRequest('${name}', () => data)`;
      // The app handles the error like any failed request, so print the message, too.
      console.error(message);
      throw new Error(message);
    }
    const [onSuccess, onFailure] = args.filter(isCallback);
    const params = args.filter((arg) => !isCallback(arg));
    new Promise((resolve) => resolve(mock(...params))).then(
      (data) => onSuccess?.({ code: 2000, data, message: '' }),
      onFailure,
    );
  };
