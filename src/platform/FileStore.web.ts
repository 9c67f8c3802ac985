import { type FileStoreApi, RefusedDownload } from './storage/FileStoreApi';
import { kept, openDatabase, request } from './storage/indexedDb';
import { withIdleTimeout } from './withIdleTimeout';

export { RefusedDownload } from './storage/FileStoreApi';

type Bytes = Uint8Array<ArrayBuffer>;

async function files(mode: IDBTransactionMode = 'readonly'): Promise<IDBObjectStore> {
  return (await openDatabase()).transaction('files', mode).objectStore('files');
}

const toBytes = (content: string | Uint8Array): Bytes =>
  typeof content === 'string' ? new TextEncoder().encode(content) : Uint8Array.from(content);

/** What somebody picked in the browser has an address of the browser's, and a cloud's picture one of the cloud's. */
const hasAddress = (path: string) => /^(blob|data|https?):/.test(path);

async function find(path: string): Promise<Bytes | undefined> {
  if (hasAddress(path)) return new Uint8Array(await (await fetch(path)).arrayBuffer());
  return request((await files()).get(path));
}

async function readBytes(path: string): Promise<Bytes> {
  const bytes = await find(path);
  if (!bytes) throw new Error(`There is no file "${path}".`);
  return bytes;
}

async function write(path: string, content: string | Uint8Array): Promise<void> {
  const store = await files('readwrite');
  store.put(toBytes(content), path);
  await kept(store);
}

/** Texts on their way to the end of a file. Those that come while it is being read go along. */
const additions = new Map<string, { text: string; written: Promise<void> }>();

function append(path: string, text: string): Promise<void> {
  const underway = additions.get(path);
  if (underway) {
    underway.text += text;
    return underway.written;
  }
  const addition = { text, written: Promise.resolve() };
  const close = () => {
    if (additions.get(path) === addition) additions.delete(path);
    return addition.text;
  };
  additions.set(path, addition);
  addition.written = extend(path, close).finally(close);
  return addition.written;
}

async function extend(path: string, takeText: () => string): Promise<void> {
  const store = await files('readwrite');
  const old: Bytes = (await request(store.get(path))) ?? new Uint8Array();
  const added = toBytes(takeText());
  const whole = new Uint8Array(old.length + added.length);
  whole.set(old);
  whole.set(added, old.length);
  store.put(whole, path);
  await kept(store);
}

const within = (folder: string) => IDBKeyRange.bound(`${folder}/`, `${folder}/\uffff`);

/** Browsers have no files of their own to give: a database holds them. */
export const FileStore: FileStoreApi = {
  documents: '/documents',
  cache: '/cache',
  shared: '/shared',

  write,
  readBytes,
  readText: async (path) => new TextDecoder().decode(await readBytes(path)),

  append,
  exists: async (path) => (await find(path)) !== undefined,
  size: async (path) => (await find(path))?.length ?? 0,

  async list(folder) {
    const paths = await request((await files()).getAllKeys(within(folder)));
    return paths.map((path) => String(path).slice(folder.length + 1)).filter((name) => !name.includes('/'));
  },

  copy: async (from, to) => write(to, await readBytes(from)),

  async remove(path) {
    const store = await files('readwrite');
    store.delete(path);
    await kept(store);
  },

  async removeFolder(folder) {
    const store = await files('readwrite');
    store.delete(within(folder));
    await kept(store);
  },

  async download(url, path, { headers, timeoutMs, signal: ownSignal, onProgress } = {}) {
    const fetchContent = async (signal: AbortSignal, onNews: () => void) => {
      const reply = await fetch(url, { headers, signal });
      if (!reply.ok) throw new RefusedDownload(reply.status);
      return received(reply, (length, total) => {
        onNews();
        onProgress?.(length, total);
      });
    };
    const content = await withIdleTimeout(timeoutMs, fetchContent, ownSignal);
    await write(path, content);
  },

  formPart: async (path, name, type) => new File([await readBytes(path)], name, { type }),
  textPart: (text, name, type) => new File([text], name, { type }),
  jsonPart: (content) => new Blob([JSON.stringify(content)], { type: 'application/json' }),
};

async function received(
  reply: Response,
  onProgress: (received: number, total: number) => void,
): Promise<Bytes> {
  const reader = reply.body?.getReader();
  if (!reader) return new Uint8Array(await reply.arrayBuffer());

  const total = Number(reply.headers.get('Content-Length') ?? 0);
  const chunks: Bytes[] = [];
  let length = 0;
  for (let step = await reader.read(); !step.done; step = await reader.read()) {
    chunks.push(step.value);
    length += step.value.length;
    onProgress(length, total);
  }
  return new Uint8Array(await new Blob(chunks).arrayBuffer());
}
