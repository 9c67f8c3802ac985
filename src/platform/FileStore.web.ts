/*
 * Keeps files as byte arrays in one IndexedDB object store, with the full path as the key. Folders
 * exist only as path prefixes, so listing or removing one works on a range of keys. Content is
 * looked up through `findBytes`, which fetches paths that are URLs, while changes resolve only
 * after their transaction has been committed. A download is collected in memory and stored at the
 * end, so a failed one leaves the old file as it was.
 */
import { type FileStoreApi, RefusedDownload } from './storage/FileStoreApi';
import { openDatabase, waitForCommit, waitForRequest } from './storage/indexedDb';
import { withIdleTimeout } from './withIdleTimeout';

export { RefusedDownload } from './storage/FileStoreApi';

type Bytes = Uint8Array<ArrayBuffer>;

/**
 * Opens a new transaction for each call. IndexedDB commits a transaction by itself once it has no
 * pending requests, so callers must not await unrelated work before they use the table.
 */
async function openFileTable(mode: IDBTransactionMode = 'readonly'): Promise<IDBObjectStore> {
  return (await openDatabase()).transaction('files', mode).objectStore('files');
}

const toBytes = (content: string | Uint8Array): Bytes =>
  typeof content === 'string' ? new TextEncoder().encode(content) : Uint8Array.from(content);

/** Whether the path is a URL. Files picked in the browser and images in the cloud have one. */
const isUrl = (path: string) => /^(blob|data|https?):/.test(path);

async function findBytes(path: string): Promise<Bytes | undefined> {
  if (isUrl(path)) return new Uint8Array(await (await fetch(path)).arrayBuffer());
  return waitForRequest((await openFileTable()).get(path));
}

async function readBytes(path: string): Promise<Bytes> {
  const bytes = await findBytes(path);
  // Only a missing key gets here. An empty file is an empty array, which is truthy.
  if (!bytes) throw new Error(`The file "${path}" doesn't exist.`);
  return bytes;
}

async function write(path: string, content: string | Uint8Array): Promise<void> {
  const table = await openFileTable('readwrite');
  table.put(toBytes(content), path);
  await waitForCommit(table);
}

async function append(path: string, text: string): Promise<void> {
  // Reading and writing share one readwrite transaction. IndexedDB runs such transactions on the
  // same store one after another, so two simultaneous appends can't both start from the same old
  // bytes.
  const table = await openFileTable('readwrite');
  const existingBytes: Bytes = (await waitForRequest(table.get(path))) ?? new Uint8Array();
  const addedBytes = toBytes(text);
  const allBytes = new Uint8Array(existingBytes.length + addedBytes.length);
  allBytes.set(existingBytes);
  allBytes.set(addedBytes, existingBytes.length);
  table.put(allBytes, path);
  await waitForCommit(table);
}

/**
 * The slash keeps out siblings: the range for `/cache` contains `/cache/a` and `/cache/x/b`, but
 * not `/cache2/a`.
 */
const createFolderKeyRange = (folder: string) => IDBKeyRange.bound(`${folder}/`, `${folder}/\uffff`);

/** Stores the files in a database, because browsers have no file system for apps. */
export const FileStore: FileStoreApi = {
  documentsFolder: '/documents',
  cacheFolder: '/cache',
  sharedFolder: '/shared',

  write,
  readBytes,
  readText: async (path) => new TextDecoder().decode(await readBytes(path)),

  append,
  exists: async (path) => (await findBytes(path)) !== undefined,
  // A missing file has size 0, just like an empty one. For a URL, the whole content is fetched to
  // measure it.
  getSize: async (path) => (await findBytes(path))?.length ?? 0,

  async list(folder) {
    const paths = await waitForRequest((await openFileTable()).getAllKeys(createFolderKeyRange(folder)));
    // For `/cache`, 7 characters are cut off: `/cache/a.txt` becomes `a.txt`. `/cache/x/b` becomes
    // `x/b` and is dropped, because it's in a subfolder.
    return paths.map((path) => String(path).slice(folder.length + 1)).filter((name) => !name.includes('/'));
  },

  copy: async (from, to) => write(to, await readBytes(from)),

  async remove(path) {
    const table = await openFileTable('readwrite');
    table.delete(path);
    await waitForCommit(table);
  },

  async removeFolder(folder) {
    const table = await openFileTable('readwrite');
    table.delete(createFolderKeyRange(folder));
    await waitForCommit(table);
  },

  async download(url, path, { headers, timeoutMs, signal: callerSignal, onProgress } = {}) {
    const fetchContent = async (signal: AbortSignal, onActivity: () => void) => {
      const response = await fetch(url, { headers, signal });
      // `fetch` also resolves for error statuses. Without this check, the server's error page
      // would be stored as the file.
      if (!response.ok) throw new RefusedDownload(response.status);
      return readResponse(response, (receivedBytes, totalBytes) => {
        onActivity();
        onProgress?.(receivedBytes, totalBytes);
      });
    };
    const content = await withIdleTimeout(timeoutMs, fetchContent, callerSignal);
    await write(path, content);
  },

  createFilePart: async (path, name, type) => new File([await readBytes(path)], name, { type }),
  createTextPart: (text, name, type) => new File([text], name, { type }),
  createJsonPart: (content) => new Blob([JSON.stringify(content)], { type: 'application/json' }),
};

async function readResponse(
  response: Response,
  onProgress: (receivedBytes: number, totalBytes: number) => void,
): Promise<Bytes> {
  const reader = response.body?.getReader();
  if (!reader) return new Uint8Array(await response.arrayBuffer());

  // Without the header, the total is 0, so progress handlers must not divide by it unchecked.
  const totalBytes = Number(response.headers.get('Content-Length') ?? 0);
  const chunks: Bytes[] = [];
  let receivedBytes = 0;
  for (let chunk = await reader.read(); !chunk.done; chunk = await reader.read()) {
    chunks.push(chunk.value);
    receivedBytes += chunk.value.length;
    onProgress(receivedBytes, totalBytes);
  }
  return new Uint8Array(await new Blob(chunks).arrayBuffer());
}
