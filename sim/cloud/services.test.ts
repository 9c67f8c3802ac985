/*
 * Tests the smaller services of the cloud from the outside, mostly by injecting HTTP requests
 * without a port. Every test gets a new server and a phone that is already logged in, so no state
 * carries over. `phone.sendRequest` covers the app's own requests, while `server.app.inject` is
 * for those where the test sets the headers or needs the raw response. Failures of the API are
 * mostly seen in the `code` of the body, as the HTTP status stays 200 for them.
 */
import { gzipSync } from 'node:zlib';
import { createServiceDigest } from './ciphers/signatures';
import { getOfferedVersion } from './firmware';
import { keys } from './keys';
import { TestCloud, type TestPhone } from './testing/TestCloud';

const FIRST_MODEL = '2195045234';
/**
 * Just the eight bytes that start a PNG file. That's enough, because `detectImageType` looks at
 * the first four.
 */
const PNG = Buffer.from('89504e470d0a1a0a', 'hex');

let server: TestCloud;
let phone: TestPhone;

beforeEach(async () => {
  server = await TestCloud.start();
  phone = await server.createLoggedInPhone('ann@example.org');
});
afterEach(() => server.stop());

/**
 * The part claims the type "multipart/form-data" and the name "a.png" whatever the content is, so
 * the server can judge the bytes alone.
 */
function createImageForm(name: string, content: Buffer): FormData {
  const form = new FormData();
  form.append(name, new Blob([new Uint8Array(content)], { type: 'multipart/form-data' }), 'a.png');
  return form;
}

/**
 * Injected requests need no host, so only the path of the returned address is used.
 */
const downloadFile = (address: string) => server.app.inject(new URL(address).pathname);

test('finds, adds, counts and removes watch faces from the store', async () => {
  interface Face {
    id: number;
    downloads: number;
    file: string;
    size: number;
  }
  // Appends `&pid=`, so `path` must already contain a question mark.
  const loadFaces = async (path: string) =>
    (await phone.sendRequest<{ list: Face[] }>('GET', `/vm/v4/watch/user/dial/${path}&pid=${FIRST_MODEL}`))
      .data.list;

  // The page size is large enough to get the whole catalogue at once, which the comparisons below
  // rely on.
  const allFaces = await loadFaces('all?pageSize=300&currentPage=1&region=en-US');
  const matchingFaces = await loadFaces('search?pageSize=10&currentPage=1&region=zh-CN&keyword=运动');
  // Both limits are needed: a search that finds nothing and one that ignores the keyword would
  // each pass one of them.
  expect(matchingFaces.length).toBeGreaterThan(0);
  expect(matchingFaces.length).toBeLessThan(allFaces.length);

  const face = matchingFaces[0] as Face;
  // An empty keyword doesn't filter, so the search returns as many faces as the full list.
  expect(await loadFaces('search?pageSize=300&currentPage=1&region=en-US&keyword=')).toHaveLength(
    allFaces.length,
  );
  // A built-in face is no error: the request succeeds, but without data.
  const builtIn = await phone.sendRequest('GET', `/vm/v4/watch/user/dial/3?pid=${FIRST_MODEL}&region=en-US`);
  expect([builtIn.code, builtIn.data]).toEqual([2000, undefined]);

  const addFace = (pid: string) =>
    phone.sendRequest('POST', `/vm/v4/watch/user/dial/${face.id}/add?pid=${pid}`);
  // The same face is refused for a different `pid`, and the refusal must not count as a download,
  // as the 1 below shows.
  expect(await addFace('888612945')).toMatchObject({ code: 2002 });
  expect(await addFace(FIRST_MODEL)).toMatchObject({ code: 2000 });
  // After the restart, the owned face can only come from what was stored on disk.
  await server.restart();
  expect(await loadFaces('owned?pageSize=300&pageNum=1')).toMatchObject([{ id: face.id, downloads: 1 }]);
  const file = await downloadFile(face.file);
  // `size` is in units of 1024 bytes, rounded up: a file of 2,049 bytes has the size 3.
  expect(Math.ceil(file.rawPayload.length / 1024)).toBe(face.size);

  await phone.sendRequest('DELETE', '/vm/v4/watch/user/dial/delete/batch', [face.id]);
  expect(await loadFaces('owned?pageSize=300&pageNum=1')).toEqual([]);
});

test('replaces the previous custom face and its image', async () => {
  const path = `/vm/v4/watch/user/dial/custom/auth?pid=${FIRST_MODEL}`;
  const loadCustomFaces = async () =>
    (await phone.sendRequest<{ list: { id: number; image: string }[] }>('GET', path)).data.list;
  await phone.sendRequest('POST', path, createImageForm('image', PNG));
  const [previousFace] = await loadCustomFaces();
  // The doubled bytes still start like a PNG but differ from the first image, so the two uploads
  // can't be taken for the same file.
  await phone.sendRequest('POST', path, createImageForm('image', Buffer.concat([PNG, PNG])));
  const [current, ...otherFaces] = await loadCustomFaces();
  expect(otherFaces).toEqual([]);
  // Replacing a face has to delete its image too, not only the entry in the list.
  expect((await downloadFile(previousFace?.image ?? '')).statusCode).toBe(404);
  expect((await downloadFile(current?.image ?? '')).headers['content-type']).toBe('image/png');

  const otherPhone = await server.createLoggedInPhone('eve@example.org');
  const remove = `/vm/v4/watch/user/dial/custom/${current?.id}`;
  // The order matters: the stranger's attempt comes first, and the owner's success afterwards
  // proves that the face was still there.
  expect(await otherPhone.sendRequest('DELETE', remove)).toMatchObject({ code: 2002 });
  expect(await phone.sendRequest('DELETE', remove)).toMatchObject({ code: 2000 });
});

test("accepts only an image as the user's picture, and keeps it if only the name changes", async () => {
  const updateProfile = (form: FormData) =>
    phone.sendRequest<{ headUrl: string }>('PUT', '/vm/v4/watch/user/updateUserInfo?nickName=Ann', form);
  // An SVG can contain scripts and starts with none of the known signatures, so it's refused
  // although the part is named like a PNG.
  expect(await updateProfile(createImageForm('head', Buffer.from('<svg onload="alert(1)">')))).toMatchObject({
    code: 2002,
  });
  const { headUrl } = (await updateProfile(createImageForm('head', PNG))).data;
  expect((await downloadFile(headUrl)).rawPayload).toEqual(PNG);
  // The form has no picture at all, and the answer must still contain the previous address.
  expect((await updateProfile(new FormData())).data).toEqual({ headUrl });
});

// The same JSON is sent once as text and once as a file. The server receives a string in one case
// and a `Buffer` in the other, and must read both.
test.each([
  ['a field', (description: string) => description],
  ['a second file', (description: string) => new Blob([description], { type: 'application/json' })],
])('accepts a log with its description as %s', async (_form, part) => {
  const sendLog = (description: object) => {
    const form = createImageForm('file', Buffer.from('packed'));
    form.append('body', part(JSON.stringify(description)));
    // This value differs from "gzip", and "packed" isn't compressed data: the server has to store
    // the file without unpacking it.
    return phone.sendRequest('POST', '/vm/v4/watch/user/appcrashlog', form, {
      'content-encoding': 'log-gzip',
    });
  };
  const description = { description: 'It stopped.', swVersion: '', pid: FIRST_MODEL };
  expect(await sendLog(description)).toMatchObject({ code: 2000 });
  expect(await sendLog({})).toMatchObject({ code: 2002 });
  // Exactly one report shows that the refused log without a description left nothing behind.
  expect(server.cloud.reports.getReports('log')).toMatchObject([description]);
});

// The names try to leave the folder, both plainly and with percent-encoded dots or slashes. The
// last one stays inside, but names no file that the cloud offers.
test.each(['../package.json', '..%2f..%2fpackage.json', '%2e%2e/cloud.sqlite', 'cloud.sqlite'])(
  'does not serve the path %s',
  async (name) => {
    expect((await server.app.inject(`/file/${name}`)).statusCode).toBe(404);
  },
);

test('accepts a compressed activation report only with a recent signature', async () => {
  // The default for `time` is evaluated at each call, so it follows the server's clock and not the
  // time when the test was defined.
  const sendReport = (key: string, time = server.clock.time) => {
    const timestamp = String(time);
    const headers = {
      'content-type': 'application/json',
      'content-encoding': 'gzip',
      timestamp,
      auth: createServiceDigest(key, timestamp),
    };
    // Together with the "gzip" header, this takes the path through `addJsonParser` that
    // decompresses the body.
    const payload = gzipSync(JSON.stringify({ user_pseudo_id: 'watch' }));
    return server.app.inject({ method: 'POST', url: '/activation', headers, payload });
  };
  // A digest made with another service's key gives 1012, whereas the right key with a timestamp
  // one hour old gives 2003.
  expect((await sendReport(keys.helpdesk)).json().code).toBe(1012);
  expect((await sendReport(keys.activation, server.clock.time - 3_600_000)).json().code).toBe(2003);
  expect((await sendReport(keys.activation)).json().code).toBe(2000);
  // The two refused requests must not have stored anything.
  expect(server.cloud.reports.getReports('activation')).toEqual([{ user_pseudo_id: 'watch' }]);
});

describe('the helpdesk', () => {
  const postRequest = async (path: string, headers: Record<string, string> = {}, payload?: object) => {
    const timestamp = String(server.clock.time);
    // The given headers come last, so a test could replace the signature as well as add to it.
    const signedHeaders = { timestamp, auth: createServiceDigest(keys.helpdesk, timestamp), ...headers };
    return (await server.app.inject({ method: 'POST', url: path, headers: signedHeaders, payload })).json();
  };

  test('returns the sections in its own order, with their articles', async () => {
    const { code, data: sections } = await postRequest(
      '/qiv/v1/sections/language/en/categoryId/16933998127761',
    );
    // The helpdesk reports success as the text "200", unlike the number 2000 elsewhere.
    expect(code).toBe('200');
    const ids = sections.map(({ id }: { id: number | string }) => Number(id));
    expect(ids).toHaveLength(5);
    // The expected order is the reverse of the numeric one, so sorting the sections by id would
    // fail here.
    expect(ids.indexOf(18394403876881)).toBeGreaterThan(ids.indexOf(18394448938513));

    const { data: articles } = await postRequest(`/qiv/v1/articles/language/en/sectionId/${ids[2]}`);
    expect(articles[0]).toMatchObject({ section_id: ids[2], body: expect.stringContaining('<p>') });
  });

  // A complete ticket. The table below breaks one thing at a time, such as an empty `comment`, so
  // each refusal has a single cause.
  const ticket = {
    comment: { body: 'Well done.' },
    custom_fields: [{ id: 4414912943121, value: ['app version 1.0.0'] }],
    requester: { name: 'Ann', email: 'ann@example.org' },
  };
  // Successes have the text "200" and refusals the number 2002. The language has to be in lower
  // case: "zh-cn" passes and "zh-CN" doesn't.
  test.each([
    ['issueCategories', { model: 'KESTO', language: 'zh-cn' }, undefined, '200'],
    ['issueCategories', { model: 'KESTO', language: 'zh-CN' }, undefined, 2002],
    ['issueCategories', { language: 'en' }, undefined, 2002],
    ['createTicket', { model: 'KESTO', inquiry_type: 'TechnicalSupport' }, ticket, '200'],
    ['createTicket', { model: 'KESTO' }, ticket, 2002],
    ['createTicket', { model: 'KESTO', inquiry_type: 'TechnicalSupport' }, { ...ticket, comment: {} }, 2002],
  ])('validates a request to %s with the headers %j', async (path, headers, body, code) => {
    expect((await postRequest(`/feedback-watch/v1/${path}`, headers, body)).code).toBe(code);
    // Each row starts with an empty server, so one ticket is expected after an accepted request
    // and none after a refusal.
    const isStored = path === 'createTicket' && code === '200';
    expect(server.cloud.reports.getReports('ticket')).toHaveLength(isStored ? 1 : 0);
  });
});

test.each([
  ['1.0.10.0', 'V1.0.9.9', 'newest release', '1.0.10.0'],
  ['1.0.10.0', 'V1.0.9.9', 'none', undefined],
  ['1.0.13.0', '1.0.13', 'newest release', undefined],
  ['1.0.0.0', '1.0.0.1', 'newest release', undefined],
  ['1.0.13.0', 'v1.0.13.0', 'always newer', '1.0.14.0'],
] as const)(
  'latest firmware %s, installed %s, setting "%s": offers %s',
  (newest, installed, choice, expectedVersion) => {
    expect(getOfferedVersion(newest, installed, choice)).toBe(expectedVersion);
  },
);

test('simulates truncated GPS assistance data and a newer app version', async () => {
  const setSupplies = (supplies: object) =>
    server.app.inject({ method: 'PUT', url: '/simulation/supplies', payload: supplies });
  // Compares the real length with the one in the header. The full file gives 98,312 - 8 - 98,304 =
  // 0, and the halved one 49,156 - 8 - 98,304 = -49,156, so a negative result means missing bytes.
  const getMissingBytes = async () => {
    const headers = { 'x-jwttoken': phone.tokens.jwtToken };
    const file = (await server.app.inject({ url: '/vm/v4/watch/user/device/epo/download', headers }))
      .rawPayload;
    return file.length - 8 - file.readUInt32LE(4);
  };
  const getStoreVersion = async () => (await server.app.inject('/store/lookup')).json().results[0].version;

  // Both values are taken before the settings change, to show that the later difference comes from
  // them.
  expect(await getMissingBytes()).toBe(0);
  const installed = await getStoreVersion();
  await setSupplies({ assistanceData: 'cut off', appInStore: 'newer version' });
  expect(await getMissingBytes()).toBeLessThan(0);
  expect(Number.parseInt(await getStoreVersion(), 10)).toBeGreaterThan(Number.parseInt(installed, 10));
  // An unknown setting is refused instead of being stored.
  expect((await setSupplies({ assistanceData: 'gone' })).json().code).toBe(2002);
});

// The second row passes although the names differ, as both mean this machine. The third differs in
// the port, the fourth only begins with "localhost", and the last has a foreign host without any
// origin.
test.each([
  ['localhost:8787', undefined, 200],
  ['127.0.0.1:8787', 'http://localhost:8787', 200],
  ['localhost:8787', 'http://localhost:3000', 403],
  ['localhost:8787', 'https://localhost.example.com:8787', 403],
  ['cloud.example.com:8787', undefined, 403],
])('a request to %s from the origin %s gets the status %s', async (host, origin, status) => {
  // Spreading `undefined` adds nothing, so the header is absent in those rows rather than empty.
  const headers = { host, ...(origin && { origin }) };
  expect((await server.app.inject({ url: '/simulation', headers })).statusCode).toBe(status);
});

test('creates an account at the first login with Google or Apple', async () => {
  const identity = await phone.sendRequest<{ token: string }>('POST', '/identity/google', {
    email: 'Kim@example.org',
  });
  const signIn = (provider: string) => phone.logInWithIdentity(provider, identity.data.token);
  // The token was issued for Google, so it's refused for Apple. The failed attempt must not use it
  // up, because the next line needs it.
  expect(await signIn('apple')).toMatchObject({ code: 2003 });
  const first = (await signIn('google')).data.userVO.userId;
  // The second login has to find the account that the first one created.
  expect((await signIn('google')).data.userVO.userId).toBe(first);
});

describe('simulated faults', () => {
  const setFault = (fault: object) =>
    server.app.inject({ method: 'PUT', url: '/simulation/faults', payload: fault });
  const getFacePath = (id: number) => `/vm/v4/watch/user/dial/${id}`;

  test("affect the app's requests until they are cleared", async () => {
    // Sent without tokens, which is enough here: a refusal by the API also has the HTTP status
    // 200, so 502 can only come from the fault.
    const requestProfile = () => server.app.inject('/vm/v4/watch/user/info');
    const requestIdentity = () =>
      server.app.inject({ method: 'POST', url: '/identity/google', payload: { email: 'a@example.com' } });
    await setFault({ failure: 'error page' });
    expect((await requestProfile()).statusCode).toBe(502);
    // The login page belongs to the simulated outside world and stays available while the app's
    // requests fail.
    expect((await requestIdentity()).statusCode).toBe(200);
    await setFault({ failure: 'none' });
    expect((await requestProfile()).statusCode).toBe(200);
    expect((await setFault({ failure: 'nonsense' })).json().code).toBe(2002);
  });

  // The expected codes are for the faces 101 and 102. A route pattern hits both, a concrete path
  // only its own face, and a fault for POST leaves both GET requests alone.
  test.each([
    ['GET /vm/v4/watch/user/dial/:id', [1004, 1004]],
    ['GET /vm/v4/watch/user/dial/101', [1004, 2000]],
    ['POST /vm/v4/watch/user/dial/101/add', [2000, 2000]],
  ])('affect only %s', async (endpoint, codes) => {
    await setFault({ endpoint, failure: 1004 });
    expect([
      (await phone.sendRequest('GET', getFacePath(101))).code,
      (await phone.sendRequest('GET', getFacePath(102))).code,
    ]).toEqual(codes);
    // An endpoint other than the chosen one keeps working while the fault is active.
    expect((await phone.sendRequest('GET', '/vm/v4/watch/user/info')).code).toBe(2000);
  });

  test('can be limited to one request, and need a known endpoint', async () => {
    // With `once`, the first matching request uses the fault up, so the second succeeds without
    // clearing it.
    await setFault({ endpoint: `GET ${getFacePath(101)}`, failure: 401, once: true });
    expect((await phone.sendRequest('GET', getFacePath(101))).code).toBe(401);
    expect((await phone.sendRequest('GET', getFacePath(101))).code).toBe(2000);
    await setFault({ endpoint: 'POST /feedback-watch/v1/getProducts', failure: 500 });
    // The helpdesk's format also applies to simulated failures: the number 500 arrives as text.
    expect((await phone.sendRequest('POST', '/feedback-watch/v1/getProducts')).code).toBe('500');
    // A path that matches no route is refused, so a misspelled endpoint doesn't silently have no
    // effect.
    expect((await setFault({ endpoint: 'GET /vm/v4/watch/dial', failure: 401 })).json().code).toBe(2002);
  });
});
