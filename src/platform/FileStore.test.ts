/** @jest-environment node */
import 'fake-indexeddb/auto';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { DownloadOptions } from 'expo-file-system';
import { FileStore } from './FileStore';

const mockDownload = jest.fn<Promise<void>, [url: string, file: unknown, options: DownloadOptions]>();
jest.mock('expo-file-system', () => ({
  Paths: { document: { uri: 'file:///documents/' }, cache: { uri: 'file:///cache/' } },
  File: class {
    static downloadFileAsync = mockDownload;
    size = 4;
    create() {}
    move() {}
    delete() {}
  },
}));

const faces = `${FileStore.cache}/dial`;

it('keeps, lists, extends and removes files', async () => {
  await FileStore.write(`${faces}/1.bin`, Uint8Array.of(1, 2));
  await FileStore.write(`${faces}/old/2.bin`, 'x');
  await Promise.all([FileStore.append(`${faces}/log`, 'é'), FileStore.append(`${faces}/log`, '\n')]);
  await FileStore.append(`${faces}/log`, 'b');
  expect(await FileStore.list(faces)).toEqual(['1.bin', 'log']);
  expect(await FileStore.readText(`${faces}/log`)).toBe('é\nb');
  expect(await FileStore.size(`${faces}/log`)).toBe(4);

  await FileStore.remove(`${faces}/1.bin`);
  expect(await FileStore.exists(`${faces}/1.bin`)).toBe(false);
  await expect(FileStore.readBytes(`${faces}/1.bin`)).rejects.toThrow();
});

it('says that a file was not written when the disk turns out to be full', async () => {
  const path = `${faces}/full`;
  await FileStore.write(path, 'old');
  const { put } = IDBObjectStore.prototype;
  jest.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(function (
    this: IDBObjectStore,
    ...file
  ) {
    const writing = put.apply(this, file);
    writing.addEventListener('success', () => this.transaction.abort());
    return writing;
  });
  await expect(FileStore.write(path, 'new')).rejects.toThrow();
  expect(await FileStore.readText(path)).toBe('old');
});

it('keeps what was there when a download fails', async () => {
  const server = createServer((request, reply) => {
    if (request.url === '/silent') return;
    reply.statusCode = request.url === '/face' ? 200 : 404;
    reply.end('new');
  }).listen(0);
  const root = `http://localhost:${(server.address() as AddressInfo).port}`;
  const path = `${faces}/face`;
  await FileStore.write(path, 'old');

  await expect(FileStore.download(`${root}/gone`, path)).rejects.toMatchObject({ status: 404 });
  await expect(FileStore.download(`${root}/silent`, path, { timeoutMs: 50 })).rejects.toThrow();
  expect(await FileStore.readText(path)).toBe('old');

  await FileStore.download(`${root}/face`, path);
  expect(await FileStore.readText(path)).toBe('new');
  const progress = jest.fn();
  await FileStore.download(`${root}/face`, path, { onProgress: progress });
  expect(progress).toHaveBeenLastCalledWith(3, 3);
  server.closeAllConnections();
  server.close();
});

it('lets a slow download take its time as long as it comes', async () => {
  const server = createServer(async (_, reply) => {
    for (const piece of 'slow') {
      reply.write(piece);
      await new Promise((resolve) => setTimeout(resolve, 300));
    }
    reply.end();
  }).listen(0);
  const { port } = server.address() as AddressInfo;
  await FileStore.download(`http://localhost:${port}`, `${faces}/slow`, { timeoutMs: 900 });
  expect(await FileStore.readText(`${faces}/slow`)).toBe('slow');
  server.close();
});

it.each([
  ['continues while data arrives', 'fulfilled', 300],
  ['stops when no data arrives before the timeout', 'rejected', 1000],
] as const)('a download on a phone %s', async (_, status, intervalMs) => {
  const { FileStore: phoneFiles } = jest.requireActual<typeof import('./FileStore')>('./FileStore.ts');
  jest.useFakeTimers();
  mockDownload.mockImplementationOnce(async (_url, _file, { signal, onProgress }) => {
    for (let bytesWritten = 1; bytesWritten <= 4; bytesWritten++) {
      await new Promise((resolve) => setTimeout(resolve, intervalMs));
      signal?.throwIfAborted();
      onProgress?.({ bytesWritten, totalBytes: 4 });
    }
  });
  const download = phoneFiles.download('http://localhost', `${phoneFiles.cache}/slow`, { timeoutMs: 900 });
  const results = Promise.allSettled([download]);
  await jest.runAllTimersAsync();
  jest.useRealTimers();
  expect(await results).toMatchObject([{ status }]);
});
