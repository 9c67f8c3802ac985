import type { FileStoreApi } from './FileStoreApi';

const notImplemented = async () => {
  throw new Error("This function isn't implemented in tests.");
};

/** Creates a file store that keeps its files in memory. */
export function createTestFileStore(): FileStoreApi {
  const contentByPath = new Map<string, Uint8Array>();
  const toBytes = (content: string | Uint8Array) =>
    typeof content === 'string' ? new Uint8Array(Buffer.from(content)) : content;
  const readContent = async (path: string) => {
    const content = contentByPath.get(path);
    if (!content) throw new Error(`The file "${path}" doesn't exist.`);
    return content;
  };
  return {
    documentsFolder: '/documents',
    cacheFolder: '/cache',
    sharedFolder: '/shared',
    write: async (path, content) => void contentByPath.set(path, toBytes(content)),
    append: async (path, text) =>
      void contentByPath.set(
        path,
        Buffer.concat([contentByPath.get(path) ?? new Uint8Array(), Buffer.from(text)]),
      ),
    readBytes: readContent,
    readText: async (path) => Buffer.from(await readContent(path)).toString(),
    exists: async (path) => contentByPath.has(path),
    getSize: async (path) => contentByPath.get(path)?.length ?? 0,
    list: async (folder) =>
      [...contentByPath.keys()]
        .filter((path) => path.startsWith(`${folder}/`))
        .map((path) => path.slice(folder.length + 1)),
    copy: async (from, to) => void contentByPath.set(to, await readContent(from)),
    remove: async (path) => void contentByPath.delete(path),
    removeFolder: notImplemented,
    download: notImplemented,
    createFilePart: notImplemented,
    createTextPart: (text, name, type) => new File([text], name, { type }),
    createJsonPart: (content) => new Blob([JSON.stringify(content)]),
  };
}
