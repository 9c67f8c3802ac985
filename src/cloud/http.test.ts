/*
 * Sends real requests to a small HTTP server on this computer, which records what arrives and
 * replies with the `cloudResponse` that the test has set. Before each test, `loginHost` is pointed
 * at this server, because the client takes its base URL from there. The tests check what the
 * request functions return, throw and log. Some replace the client's adapter or its `request`
 * method instead, to see the chosen options without any traffic.
 */
import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { maskSecrets } from '../platform/maskSecrets';
import { CloudFailure, HttpDelete, HttpGet, HttpPost, HttpPut } from './http';
import { httpClient } from './http/client';
import UrlUtils, { baseURL, faqBaseURL } from './UrlUtils';
import { VmWatchFetchAccess } from './VmWatchFetchAccess';

const log = jest.fn();

/** Responds to every request with what the test has set. */
let cloudResponse: { status?: number; body?: string } | undefined;
const received: { request: IncomingMessage; body: string }[] = [];
const cloud = createServer((request, reply) => {
  reply.setHeader('Access-Control-Allow-Origin', '*');
  reply.setHeader('Access-Control-Allow-Methods', 'GET, POST, PUT, DELETE');
  reply.setHeader('Access-Control-Allow-Headers', request.headers['access-control-request-headers'] ?? '');
  // A browser-like client may ask for permission with OPTIONS first. These requests stay out of
  // `received`, so that its indexes match the requests of the test.
  if (request.method === 'OPTIONS') return reply.end();
  let body = '';
  request.on('data', (chunk) => {
    body += chunk;
  });
  request.on('end', () => {
    received.push({ request, body });
    // Without a `cloudResponse`, no reply is sent, and the request stays open until the client
    // gives up.
    if (cloudResponse) reply.writeHead(cloudResponse.status ?? 200).end(cloudResponse.body);
  });
});

const setCloudResponse = (body: object) => {
  cloudResponse = { body: JSON.stringify(body) };
};

beforeAll(() => new Promise<void>((resolve) => cloud.listen(0, resolve)));
afterAll(() => {
  cloud.closeAllConnections();
  cloud.close();
});
beforeEach(() => {
  DataCache.getInstance().loginHost = `localhost:${(cloud.address() as AddressInfo).port}`;
  received.length = 0;
  jest.spyOn(ConsoleLog, '_onConsoleLog').mockImplementation(log);
});

// The server replies with status 200 here, so only the body decides. The success check is strict:
// the text '2000' fails although the number 2000 would pass. Error codes are converted to numbers
// first, so '1003' and 1003 give the same message. The word "timeout" in the body is looked for
// before the code 429, and 'later' isn't a number, so no time is shown.
test.each([
  [{ code: '2000' }, 'Request failed'],
  [{ code: 1000 }, 'Account does not exist'],
  [{ code: 1002 }, 'Account has been registered'],
  [{ code: 1003 }, 'Password error'],
  [{ code: '1003' }, 'Password error'],
  [{ code: 1007 }, 'Verification code error'],
  [{ code: 1016 }, 'Verification code expired'],
  [{ code: 1018 }, 'Verification code acquisition too frequent'],
  [{ code: 2004 }, 'Wrong account or password'],
  [{ code: 404 }, 'Network error404'],
  [{ code: 429 }, 'Requested too many times, please try again later'],
  [{ code: 429, message: 'timeout' }, 'Request timeout'],
  [{ results: [] }, 'Request failed'],
  [{ code: 1014, msg: 'later' }, 'Account locked'],
  [
    { code: 1014, msg: new Date(2024, 0, 2, 3, 4, 5).getTime() },
    'Account locked\nPlease retry after 2024-01-02 03:04:05',
  ],
])('turns the error response %j into the message "%s"', async (errorResponse, message) => {
  setCloudResponse(errorResponse);
  await expect(HttpGet('/x')).rejects.toHaveProperty('response', { ...errorResponse, message });
});

test('returns the code for a watch of another account after a POST, and throws it otherwise', async () => {
  setCloudResponse({ code: 3003, data: null });
  // `checkResponse` turns the null in `data` into an empty object for this code. Only the method
  // decides whether the same response is returned or thrown.
  const errorResponse = { code: 3003, data: {}, message: 'The device is already paired to another user' };
  await expect(HttpPost('/x')).resolves.toEqual(errorResponse);
  await expect(HttpPut('/x')).rejects.toHaveProperty('response', errorResponse);
  await expect(HttpDelete('/x')).rejects.toHaveProperty('response', errorResponse);
});

test('returns the headers, too, when firmware is downloaded', async () => {
  setCloudResponse({ code: 2000, data: 'file' });
  await expect(HttpGet(UrlUtils._downloadOtaFile('1.bin'))).resolves.toMatchObject({
    status: 200,
    headers: {},
    data: { data: 'file' },
  });
});

test.each([
  ['an error page', { status: 502, body: '<html>' }, 'Server error'],
  ['an HTML page', { body: '<html>' }, 'Server error'],
  ['nothing', { body: '' }, 'Server error'],
])('throws a failure without a code after %s', async (_, reply, message) => {
  // The JSON parser of axios rejects the HTML, while an empty body gets through unparsed and fails
  // the object check in `checkResponse`. The failure must not have a `code`, since `isRejected`
  // relies on its absence.
  cloudResponse = reply;
  await expect(HttpGet('/x')).rejects.toHaveProperty('response', { message });
});

test.each([
  [{ code: 1003, message: 'Wrong password' }, 'CloudFailure 1003: Wrong password'],
  [{ message: 'Request failed' }, 'CloudFailure: Request failed'],
])('logs a failure with its complete message: %j', (reply, expectedLine) => {
  expect(maskSecrets(String(new CloudFailure(reply)))).toBe(expectedLine);
});

describe('a request without a response', () => {
  // The test environment keeps the timer of a cancelled request. With the normal timeout, the tests would wait for it.
  const { timeout } = httpClient.defaults;
  beforeEach(() => {
    httpClient.defaults.timeout = 1000;
  });
  afterEach(() => {
    httpClient.defaults.timeout = timeout;
  });

  test('times out', async () => {
    cloudResponse = undefined;
    await expect(HttpGet('/x')).rejects.toHaveProperty('response', { message: 'Request timeout' });
  });

  const cloud = new VmWatchFetchAccess();

  test.each<[string, number, (onSuccess: () => void) => void]>([
    ['two minutes for health records', 120_000, (onSuccess) => cloud._onUploadHistoryData({}, [], onSuccess)],
    [
      'two minutes for the details of a workout',
      120_000,
      (onSuccess) => cloud._onQueryUserMotionRecordDetail({ dataId: 1 }, onSuccess),
    ],
    [
      'two minutes for a form with files',
      120_000,
      (onSuccess) => void HttpPost('/x', new FormData()).then(onSuccess),
    ],
    [
      'the normal time for the firmware check',
      1000,
      (onSuccess) => cloud._onCheckOtaAvailable({}, [], onSuccess),
    ],
  ])('may take %s', async (_, timeoutMs, sendRequest) => {
    const sendSpy = jest.spyOn(httpClient, 'request').mockResolvedValue({ data: {} });
    await new Promise<void>(sendRequest);
    // If the options have no `timeout`, the client's default applies, which is 1000 ms in this
    // block. So the firmware check gives 1000, and the form 120,000 because `request` raises the
    // limit for `FormData`.
    const { timeout = httpClient.defaults.timeout } = sendSpy.mock.calls[0]?.[0] ?? {};
    sendSpy.mockRestore();
    expect(timeout).toBe(timeoutMs);
  });

  test("shows a connection error if the cloud can't be reached", async () => {
    jest.spyOn(console, 'error').mockImplementationOnce(() => {});
    // The test environment also keeps the timer of a request that has failed.
    httpClient.defaults.timeout = 0;
    DataCache.getInstance().loginHost = 'localhost:1';
    await expect(HttpGet('/x')).rejects.toHaveProperty(
      'message',
      'Failed to connect to the server. Please check your internet connection.',
    );
  });
});

describe('the base URL', () => {
  const originalAdapter = httpClient.defaults.adapter;
  afterEach(() => {
    httpClient.defaults.adapter = originalAdapter;
  });

  // Login and registration stay on `baseURL` whatever the login host is. The other path follows
  // the host, but an empty one leads back to `baseURL`.
  test.each([
    [UrlUtils._loginWatchUrl(), 'region.example', baseURL],
    [UrlUtils._registerWatchUrl(), 'region.example', baseURL],
    [UrlUtils._getLoginUrl(), 'region.example', 'http://region.example'],
    [UrlUtils._getLoginUrl(), '', baseURL],
  ])('of %s after a login at "%s" is %s', async (url, loginHost, root) => {
    DataCache.getInstance().loginHost = loginHost;
    const roots: unknown[] = [];
    // The adapter runs after the request interceptors, so `config.baseURL` is already the one that
    // `setBaseUrl` chose. The body is text because axios parses it afterwards, and without the
    // code 2000 `HttpPost` would reject.
    httpClient.defaults.adapter = async (config) => {
      roots.push(config.baseURL);
      return { config, data: '{"code":2000}', status: 200, statusText: '', headers: {} };
    };
    await HttpPost(url);
    expect(roots).toEqual([root]);
  });

  test('of the help articles has its own success code', async () => {
    let code: string | number = '200';
    httpClient.defaults.adapter = async (config) => ({
      config,
      data: JSON.stringify({ code, message: 'as it came' }),
      status: 200,
      statusText: '',
      headers: {},
    });
    const requestProducts = () => HttpPost(`${faqBaseURL}/v1/getProducts`);
    await expect(requestProducts()).resolves.toEqual({ code, message: 'as it came' });
    // The adapter reads `code` at each request, so this changes the next response. Only the text
    // '200' counts as success here, and the message isn't translated.
    code = 200;
    await expect(requestProducts()).rejects.toHaveProperty('response', { code, message: 'as it came' });
  });
});

test('writes no secrets to the log, whatever form they are sent in', async () => {
  setCloudResponse({ code: 2000, data: { jwtToken: 'S3CRET', name: 'seen' } });
  const form = new FormData();
  form.append('password', 'S3CRET');
  const headers = { 'X-VM-Signature': 'S3CRET' };
  await HttpPost('/x?code=S3CRET', { password: 'S3CRET', code: 'S3CRET', type: 'seen' }, { headers });
  await HttpPost('/x', {
    _parts: [
      ['password', 'S3CRET'],
      ['type', 'seen'],
    ],
  });
  await HttpPost('/x', form, { params: { refreshToken: 'S3CRET' } });

  const lines = log.mock.calls.map(([, line]) => line).join('\n');
  expect(lines).not.toContain('S3CRET');
  // Three responses contain 'seen' once each, and the first two request bodies add one each: 3 + 2
  // = 5. The count shows that masking leaves other values readable.
  expect(lines.match(/seen/g)).toHaveLength(5);
});

test('logs only the number of health records', async () => {
  const records = (functionData: string) => [{ deviceId: 'a1', functionData }, { functionData }];
  setCloudResponse({ code: 2000, data: { list: records('5ECRE7') } });
  await HttpGet(UrlUtils._queryUserHostoryData('83'), { params: { pageNum: 1 } });
  await HttpPost(UrlUtils._uploadHostoryData(), [{ deviceId: 'a1', stateList: records('5ECRE7') }]);
  const lines = log.mock.calls.map(([, line]) => line).join('\n');
  expect(lines).not.toContain('5ECRE7');
  // The list in the GET response, the `stateList` sent by the POST and the list in its response
  // are each replaced by their length, which makes three matches.
  expect(lines.match(/"2 records"/g)).toHaveLength(3);
});

test('encodes each form as its content type requires', async () => {
  setCloudResponse({ code: 2000 });
  const form = new FormData();
  form.append('head', new File(['x'], 'me.png'));
  const headers = { 'Content-Type': 'application/x-www-form-urlencoded' };
  await HttpPost('/x', { user: 'a+b=', none: undefined }, { headers });
  await HttpPost('/x', form, { headers });
  await HttpPost('/x', undefined, { headers: { 'Content-Type': 'application/json' } });

  // The undefined field is dropped, and + and = are escaped; a bare + would be read as a space.
  expect(received[0]?.body).toBe('user=a%2Bb%3D');
  // The caller's header must not win here: without the boundary, the receiver couldn't separate
  // the parts.
  expect(received[1]?.request.headers['content-type']).toMatch(/^multipart\/form-data; ?boundary=/);
  expect(received[2]).toMatchObject({
    body: '',
    request: { headers: { 'content-type': 'application/json' } },
  });
});
