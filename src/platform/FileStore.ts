import { Directory, type DownloadProgress, File, Paths } from 'expo-file-system';
import { type FileStoreApi, RefusedDownload } from './storage/FileStoreApi';
import { pathToUri, uriToPath } from './storage/fileUris';
import { TaskQueue } from './storage/TaskQueue';
import { withIdleTimeout } from './withIdleTimeout';

export { RefusedDownload } from './storage/FileStoreApi';

const folderAt = ({ uri }: { uri: string }) => uriToPath(uri).replace(/\/$/, '');
const fileAt = (path: string) => new File(pathToUri(path));

const turns = new TaskQueue();

/** A file is written beside its place and moved there whole: a restart never finds half of one. */
function replace(path: string, fill: (draft: File) => unknown): Promise<void> {
  return turns.run(path, async () => {
    const draft = fileAt(`${path}.draft`);
    draft.create({ intermediates: true, overwrite: true });
    try {
      await fill(draft);
      await draft.move(fileAt(path), { overwrite: true });
    } catch (error) {
      draft.delete();
      throw error;
    }
  });
}

export const FileStore: FileStoreApi = {
  documents: folderAt(Paths.document),
  cache: folderAt(Paths.cache),
  shared: `${folderAt(Paths.document)}/shared`,

  write: (path, content) => replace(path, (draft) => draft.write(content)),

  async append(path, text) {
    const file = fileAt(path);
    if (!file.exists) file.create({ intermediates: true });
    file.write(text, { append: true });
  },

  readText: (path) => fileAt(path).text(),
  readBytes: (path) => fileAt(path).bytes(),
  exists: async (path) => fileAt(path).exists,
  size: async (path) => fileAt(path).size,

  async list(folder) {
    const directory = new Directory(pathToUri(folder));
    if (!directory.exists) return [];
    return directory
      .list()
      .filter((entry) => entry instanceof File)
      .map((file) => file.name);
  },

  copy: (from, to) => replace(to, async (draft) => fileAt(from).copy(draft, { overwrite: true })),

  async remove(path) {
    const file = fileAt(path);
    if (file.exists) file.delete();
  },

  async removeFolder(folder) {
    const directory = new Directory(pathToUri(folder));
    if (directory.exists) directory.delete();
  },

  async download(url, path, { headers, timeoutMs, signal: ownSignal, onProgress } = {}) {
    /** As the reply names it; a phone takes what has come when a reply breaks off. */
    let length = 0;
    // Phones refuse an address with a blank, which browsers write out.
    const address = new URL(url).href;
    await replace(path, async (draft) => {
      await withIdleTimeout(
        timeoutMs,
        (signal, onNews) => {
          const report = ({ bytesWritten, totalBytes }: DownloadProgress) => {
            onNews();
            length = Math.max(length, totalBytes);
            onProgress?.(bytesWritten, totalBytes);
          };
          return File.downloadFileAsync(address, draft, {
            headers,
            signal,
            idempotent: true,
            onProgress: report,
          });
        },
        ownSignal,
      ).catch((error: Error) => {
        const status = /has status:? (\d+)/.exec(error.message)?.[1];
        throw status ? new RefusedDownload(Number(status)) : error;
      });
      if (draft.size < length) throw new Error('The download has broken off.');
    });
  },

  // The toolkit sends a file by its address; only browsers want its content.
  formPart: async (path, name, type) => ({ uri: pathToUri(path), name, type }) as unknown as Blob,

  textPart: (text, name, type) => ({ string: text, name, type }) as unknown as Blob,
  jsonPart: (content) => ({ string: JSON.stringify(content), type: 'application/json' }) as unknown as Blob,
};
