import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { type AxiosProgressEvent, type AxiosRequestConfig, CanceledError } from 'axios';
import { ConsoleLog } from '../platform/ConsoleLog';
import { DataCache } from '../platform/DataCache';
import { HttpDelete, HttpGet, HttpPost, HttpPut } from './http';
import { httpClient } from './http/client';
import UrlUtils, { baseURL, faqBaseURL } from './UrlUtils';

const log = jest.spyOn(ConsoleLog, '_onConsoleLog').mockImplementation(() => {});

/** A cloud that says what each test wants, to any page. */
let cloudResponse: { status?: number; body?: string } | undefined;
const received: { request: IncomingMessage; body: string }[] = [];
const cloud = createServer((request, reply) => {
  reply.setHeader('Access-Control-Allow-Origin', '*');
  reply.setHeader('Access-Control-Allow-Methods', 'GET, POST, PUT, DELETE');
  reply.setHeader('Access-Control-Allow-Headers', request.headers['access-control-request-headers'] ?? '');
  if (request.method === 'OPTIONS') return reply.end();
  let body = '';
  request.on('data', (chunk) => {
    body += chunk;
  });
  request.on('end', () => {
    received.push({ request, body });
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
  log.mockClear();
});

test.each([
  [{ code: '2000' }, 'Request failed'],
  [{ code: 1003 }, 'Password error'],
  [{ code: '1003' }, 'Password error'],
  [{ code: 404 }, 'Network error404'],
  [{ code: 429 }, 'Requested too many times, please try again later'],
  [{ code: 429, message: 'timeout' }, 'Request timeout'],
  [{ results: [] }, 'Request failed'],
  [{ code: 1014, msg: 'later' }, 'Account locked'],
  [
    { code: 1014, msg: new Date(2024, 0, 2, 3, 4, 5).getTime() },
    'Account locked\nPlease retry after 2024-01-02 03:04:05',
  ],
])('the refusal %j says "%s"', async (reply, message) => {
  setCloudResponse(reply);
  await expect(HttpGet('/x')).rejects.toHaveProperty('reply', { ...reply, message });
});

test('a watch of another account is a reply to who posts, and a failure to others', async () => {
  setCloudResponse({ code: 3003, data: null });
  const taken = { code: 3003, data: {}, message: 'The device is already paired to another user' };
  await expect(HttpPost('/x')).resolves.toEqual(taken);
  await expect(HttpPut('/x')).rejects.toHaveProperty('reply', taken);
  await expect(HttpDelete('/x')).rejects.toHaveProperty('reply', taken);
});

test('who fetches firmware gets the answer with its headers', async () => {
  setCloudResponse({ code: 2000, data: 'file' });
  await expect(HttpGet(UrlUtils._downloadOtaFile('1.bin'))).resolves.toMatchObject({
    status: 200,
    headers: {},
    data: { data: 'file' },
  });
});

test.each([
  ['an error page', { status: 502, body: '<html>' }, 'Server error'],
  ['a page instead of an answer', { body: '<html>' }, 'Server error'],
  ['nothing', { body: '' }, 'Server error'],
])('%s is a failure without a code', async (_, reply, message) => {
  cloudResponse = reply;
  await expect(HttpGet('/x')).rejects.toHaveProperty('reply', { message });
});

describe('a request without an answer', () => {
  // The window keeps the timer of a request that breaks off; with the usual time it would hold up the tests.
  const { timeout } = httpClient.defaults;
  beforeEach(() => {
    httpClient.defaults.timeout = 1000;
  });
  afterEach(() => {
    httpClient.defaults.timeout = timeout;
  });

  test('is given up in the end', async () => {
    cloudResponse = undefined;
    await expect(HttpGet('/x')).rejects.toHaveProperty('reply', { message: 'Request timeout' });
  });

  const sent = (loaded: number) => (config: AxiosRequestConfig) =>
    config.onUploadProgress?.({ loaded } as AxiosProgressEvent);
  const received = (config: AxiosRequestConfig) => config.onDownloadProgress?.({} as AxiosProgressEvent);

  test.each([
    ['goes on as long as something moves', 'resolves', [], [sent(0), sent(0), received]],
    ['continues while data of a form is moving', 'resolves', new FormData(), [sent(0), sent(0), received]],
    [
      'waits for what the system has taken but not yet sent',
      'resolves',
      [],
      [sent(3000), () => {}, () => {}],
    ],
    ['is given up when it rests', 'rejects', [], [sent(0), () => {}, () => {}]],
  ] as const)('%s', async (_, outcome, body, steps) => {
    httpClient.defaults.timeout = 300;
    const usual = httpClient.defaults.adapter;
    httpClient.defaults.adapter = async (config) => {
      for (const step of steps) {
        await new Promise((resolve) => setTimeout(resolve, 200));
        if ((config.signal as AbortSignal).aborted) throw new CanceledError();
        step(config);
      }
      return { data: { code: 2000 }, status: 200, statusText: '', headers: {}, config };
    };
    const end = outcome === 'resolves' ? { code: 2000 } : { message: 'Request timeout' };
    try {
      await expect(HttpPost('/x', body))[outcome].toMatchObject(end);
    } finally {
      httpClient.defaults.adapter = usual;
    }
  });

  test('is a matter of the connection when the cloud is out of reach', async () => {
    jest.spyOn(console, 'error').mockImplementationOnce(() => {});
    DataCache.getInstance().loginHost = 'localhost:1';
    await expect(HttpGet('/x')).rejects.toHaveProperty(
      'message',
      'Failed to connect to the server. Please check your internet connection.',
    );
  });
});

describe('the root', () => {
  const usual = httpClient.defaults.adapter;
  afterEach(() => {
    httpClient.defaults.adapter = usual;
  });

  test.each([
    [UrlUtils._loginWatchUrl(), 'region.example', baseURL],
    [UrlUtils._registerWatchUrl(), 'region.example', baseURL],
    [UrlUtils._getLoginUrl(), 'region.example', 'http://region.example'],
    [UrlUtils._getLoginUrl(), '', baseURL],
  ])('of %s after a login at "%s" is %s', async (url, loginHost, root) => {
    DataCache.getInstance().loginHost = loginHost;
    const roots: unknown[] = [];
    httpClient.defaults.adapter = async (config) => {
      roots.push(config.baseURL);
      return { config, data: '{"code":2000}', status: 200, statusText: '', headers: {} };
    };
    await HttpPost(url);
    expect(roots).toEqual([root]);
  });

  test('of the help articles has its own success', async () => {
    let code: string | number = '200';
    httpClient.defaults.adapter = async (config) => ({
      config,
      data: JSON.stringify({ code, message: 'as it came' }),
      status: 200,
      statusText: '',
      headers: {},
    });
    const ask = () => HttpPost(`${faqBaseURL}/v1/getProducts`);
    await expect(ask()).resolves.toEqual({ code, message: 'as it came' });
    code = 200;
    await expect(ask()).rejects.toHaveProperty('reply', { code, message: 'as it came' });
  });
});

test('no secret reaches the log, whatever it is sent in', async () => {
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
  expect(lines.match(/seen/g)).toHaveLength(5);
});

test('of records and nights the log tells only how many there were', async () => {
  const records = (functionData: string) => [{ deviceId: 'a1', functionData }, { functionData }];
  setCloudResponse({ code: 2000, data: { list: records('5ECRE7') } });
  await HttpGet(UrlUtils._queryUserHostoryData('83'), { params: { pageNum: 1 } });
  await HttpPost(UrlUtils._uploadHostoryData(), [{ deviceId: 'a1', stateList: records('5ECRE7') }]);
  const lines = log.mock.calls.map(([, line]) => line).join('\n');
  expect(lines).not.toContain('5ECRE7');
  expect(lines.match(/"2 records"/g)).toHaveLength(3);
});

test('a form is sent in the way that its kind asks for', async () => {
  setCloudResponse({ code: 2000 });
  const form = new FormData();
  form.append('head', new File(['x'], 'me.png'));
  const headers = { 'Content-Type': 'application/x-www-form-urlencoded' };
  await HttpPost('/x', { user: 'a+b=', none: undefined }, { headers });
  await HttpPost('/x', form, { headers });
  await HttpPost('/x', undefined, { headers: { 'Content-Type': 'application/json' } });

  expect(received[0]?.body).toBe('user=a%2Bb%3D');
  expect(received[1]?.request.headers['content-type']).toMatch(/^multipart\/form-data; ?boundary=/);
  expect(received[2]).toMatchObject({
    body: '',
    request: { headers: { 'content-type': 'application/json' } },
  });
});
