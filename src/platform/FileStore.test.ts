/** @jest-environment node */
import 'fake-indexeddb/auto';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { DownloadOptions, File } from 'expo-file-system';
import { FileStore } from './FileStore';

const mockDownload = jest.fn<Promise<void>, [url: string, file: File, options: DownloadOptions]>();
// Jest moves this call above the imports, so the factory loads its helper itself and may use an
// outer variable only if the name starts with "mock". The phone version must be loaded after
// `mockDownload` has its value.
jest.mock('expo-file-system', () =>
  jest
    .requireActual<typeof import('./storage/testing')>('./storage/testing')
    .createPhoneFileSystem(mockDownload),
);

const facesFolder = `${FileStore.cacheFolder}/dial`;
// The extension selects the files for phones. Without it, Jest would import `FileStore.web.ts`.
const { FileStore: phoneFiles } = jest.requireActual<typeof import('./FileStore')>('./FileStore.ts');

// The parameter `FileStore` hides the import, so the same steps run against both implementations.
it.each([
  ['in a browser', FileStore],
  ['on a phone', phoneFiles],
])('writes, lists, extends, copies and removes files %s', async (_, FileStore) => {
  const folder = `${FileStore.cacheFolder}/test`;
  await FileStore.write(`${folder}/1.bin`, Uint8Array.of(1, 2));
  await FileStore.write(`${folder}/old/2.bin`, 'x');
  // Both calls start together. Neither may overwrite the other's text, and their order must be
  // kept.
  await Promise.all([FileStore.append(`${folder}/log`, 'é'), FileStore.append(`${folder}/log`, '\n')]);
  await FileStore.append(`${folder}/log`, 'b');
  // Files in subfolders aren't listed, and neither is the subfolder `old`.
  expect(await FileStore.list(folder)).toEqual(['1.bin', 'log']);
  expect(await FileStore.readText(`${folder}/log`)).toBe('é\nb');
  // The size is in bytes: "é" takes two in UTF-8, and the line break and "b" take one each.
  expect(await FileStore.getSize(`${folder}/log`)).toBe(4);

  await FileStore.remove(`${folder}/1.bin`);
  expect(await FileStore.exists(`${folder}/1.bin`)).toBe(false);
  await expect(FileStore.readBytes(`${folder}/1.bin`)).rejects.toThrow();

  // When writes to one path overlap, the one that started last wins.
  await Promise.all(['old', 'new'].map((text) => FileStore.write(`${folder}/log`, text)));
  // The space, "%" and "&" would cause trouble if the path were encoded or decoded like a URL.
  await FileStore.copy(`${folder}/log`, `${FileStore.documentsFolder}/50% & more`);
  await FileStore.removeFolder(folder);
  expect(await FileStore.list(folder)).toEqual([]);
  expect(await FileStore.readText(`${FileStore.documentsFolder}/50% & more`)).toBe('new');
});

it('fails if the disk is full, and keeps the old file', async () => {
  const path = `${facesFolder}/full`;
  await FileStore.write(path, 'old');
  const { put } = IDBObjectStore.prototype;
  // Replaces just the next `put`. A normal function is needed, because `this` is the object store.
  jest.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(function (
    this: IDBObjectStore,
    ...file
  ) {
    const putRequest = put.apply(this, file);
    // The request succeeds before its transaction is aborted. `write` must therefore wait for the
    // transaction, or it would report success for data that was rolled back.
    putRequest.addEventListener('success', () => this.transaction.abort());
    return putRequest;
  });
  await expect(FileStore.write(path, 'new')).rejects.toThrow();
  expect(await FileStore.readText(path)).toBe('old');
});

it('keeps the old file if a download fails', async () => {
  const server = createServer((request, response) => {
    // Leaves the request without an answer, so that only the timeout can end it.
    if (request.url === '/silent') return;
    response.statusCode = request.url === '/face' ? 200 : 404;
    // The 404 response has the body "new" too, so a download that ignored the status would replace
    // the old file.
    response.end('new');
  }).listen(0);
  const baseUrl = `http://localhost:${(server.address() as AddressInfo).port}`;
  const path = `${facesFolder}/face`;
  await FileStore.write(path, 'old');

  await expect(FileStore.download(`${baseUrl}/gone`, path)).rejects.toMatchObject({ status: 404 });
  await expect(FileStore.download(`${baseUrl}/silent`, path, { timeoutMs: 50 })).rejects.toThrow();
  expect(await FileStore.readText(path)).toBe('old');

  await FileStore.download(`${baseUrl}/face`, path);
  expect(await FileStore.readText(path)).toBe('new');
  const progress = jest.fn();
  await FileStore.download(`${baseUrl}/face`, path, { onProgress: progress });
  expect(progress).toHaveBeenLastCalledWith(3, 3);
  // `close` alone would wait for the connection of the unanswered request.
  server.closeAllConnections();
  server.close();
});

it("doesn't abort a slow download while data arrives", async () => {
  const server = createServer(async (_, response) => {
    for (const character of 'slow') {
      response.write(character);
      // Four pauses of 300 ms take 1200 ms, longer than the timeout of 900 ms. The download
      // succeeds only if the timeout starts again whenever data arrives.
      await new Promise((resolve) => setTimeout(resolve, 300));
    }
    response.end();
  }).listen(0);
  const { port } = server.address() as AddressInfo;
  await FileStore.download(`http://localhost:${port}`, `${facesFolder}/slow`, { timeoutMs: 900 });
  expect(await FileStore.readText(`${facesFolder}/slow`)).toBe('slow');
  server.close();
});

// The error carries the status only in its message, and the wording differs by a colon, so both
// forms must be understood.
it.each([
  ['Android', 'response has status: 404'],
  ['iOS', 'response has status 404'],
])('returns the status of a refused download on %s', async (_, message) => {
  mockDownload.mockRejectedValueOnce(new Error(message));
  const download = phoneFiles.download('http://localhost', `${phoneFiles.cacheFolder}/refused`);
  await expect(download).rejects.toMatchObject({ status: 404 });
});

interface SlowDownload {
  intervalMs?: number;
  abortAfterMs?: number;
  /**
   * The size that is reported to the download. The mock writes 4 bytes in any case.
   */
  totalBytes?: number;
}

// The timeout is 900 ms. Pieces every 300 ms stay below it, and one after 1000 ms comes too late.
// With 5 bytes announced, the mock ends without an error after 4, so the download itself must
// notice the missing byte.
it.each<[string, string, SlowDownload]>([
  ['continues while data arrives', 'fulfilled', {}],
  ['stops when no data arrives before the timeout', 'rejected', { intervalMs: 1000 }],
  ['stops when the user cancels it', 'rejected', { abortAfterMs: 500 }],
  ['fails if the connection ends too early', 'rejected', { totalBytes: 5 }],
])('a download on a phone %s', async (_, status, { intervalMs = 300, abortAfterMs, totalBytes = 4 }) => {
  jest.useFakeTimers();
  mockDownload.mockImplementationOnce(async (_url, file, { signal, onProgress }) => {
    for (let bytesWritten = 1; bytesWritten <= 4; bytesWritten++) {
      await new Promise((resolve) => setTimeout(resolve, intervalMs));
      // The mock checks for a cancellation only after each pause: one at 500 ms is noticed at 600
      // ms.
      signal?.throwIfAborted();
      file.write('x', { append: true });
      onProgress?.({ bytesWritten, totalBytes });
    }
  });
  const controller = new AbortController();
  if (abortAfterMs) setTimeout(() => controller.abort(), abortAfterMs);
  const download = phoneFiles.download('http://localhost', `${phoneFiles.cacheFolder}/slow`, {
    timeoutMs: 900,
    signal: controller.signal,
  });
  // Handles a rejection before the timers run. Otherwise the download could fail while nothing is
  // waiting for it, which Node reports as an unhandled rejection.
  const results = Promise.allSettled([download]);
  await jest.runAllTimersAsync();
  jest.useRealTimers();
  expect(await results).toMatchObject([{ status }]);
  // No draft may remain, whether the download succeeded or failed.
  expect(await phoneFiles.list(phoneFiles.cacheFolder)).not.toContain('slow.draft');
});
