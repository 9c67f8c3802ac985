import { Directory, File, Paths } from 'expo-file-system';
import { type FileStoreApi, RefusedDownload } from './storage/FileStoreApi';
import { pathToUri, uriToPath } from './storage/fileUris';
import { TaskQueue } from './storage/TaskQueue';
import { withIdleTimeout } from './withIdleTimeout';

export { RefusedDownload } from './storage/FileStoreApi';

const getFolderPath = ({ uri }: { uri: string }) => uriToPath(uri).replace(/\/$/, '');
const getFile = (path: string) => new File(pathToUri(path));

const writeQueue = new TaskQueue();

/**
 * Writes a temporary file next to the old one, and then replaces the old one. This way, there is never an incomplete
 * file, even if the app ends in between.
 */
function replaceFile(path: string, writeContent: (tempFile: File) => unknown): Promise<void> {
  return writeQueue.run(path, async () => {
    const tempFile = getFile(`${path}.draft`);
    tempFile.create({ intermediates: true, overwrite: true });
    try {
      await writeContent(tempFile);
      await tempFile.move(getFile(path), { overwrite: true });
    } catch (error) {
      tempFile.delete();
      throw error;
    }
  });
}

/** Returns a `RefusedDownload` if the server responded with an error. Its status is only in the message. */
function toDownloadError(error: Error): Error {
  const status = /has status:? (\d+)/.exec(error.message)?.[1];
  return status ? new RefusedDownload(Number(status)) : error;
}

export const FileStore: FileStoreApi = {
  documentsFolder: getFolderPath(Paths.document),
  cacheFolder: getFolderPath(Paths.cache),
  sharedFolder: `${getFolderPath(Paths.document)}/shared`,

  write: (path, content) => replaceFile(path, (tempFile) => tempFile.write(content)),

  async append(path, text) {
    const file = getFile(path);
    if (!file.exists) file.create({ intermediates: true });
    file.write(text, { append: true });
  },

  readText: (path) => getFile(path).text(),
  readBytes: (path) => getFile(path).bytes(),
  exists: async (path) => getFile(path).exists,
  getSize: async (path) => getFile(path).size,

  async list(folder) {
    const directory = new Directory(pathToUri(folder));
    if (!directory.exists) return [];
    return directory
      .list()
      .filter((entry) => entry instanceof File)
      .map((file) => file.name);
  },

  copy: (from, to) => replaceFile(to, async (tempFile) => getFile(from).copy(tempFile, { overwrite: true })),

  async remove(path) {
    const file = getFile(path);
    if (file.exists) file.delete();
  },

  async removeFolder(folder) {
    const directory = new Directory(pathToUri(folder));
    if (directory.exists) directory.delete();
  },

  async download(url, path, { headers, timeoutMs, signal: callerSignal, onProgress } = {}) {
    /**
     * Length according to the response. It's compared with the file, because phones don't report a response that ends
     * too early.
     */
    let expectedLength = 0;
    // Encode spaces. Browsers do this themselves, but phones reject URLs with spaces.
    const encodedUrl = new URL(url).href;
    await replaceFile(path, async (tempFile) => {
      const downloadContent = (signal: AbortSignal, onActivity: () => void) =>
        File.downloadFileAsync(encodedUrl, tempFile, {
          headers,
          signal,
          idempotent: true,
          onProgress: ({ bytesWritten, totalBytes }) => {
            onActivity();
            expectedLength = Math.max(expectedLength, totalBytes);
            onProgress?.(bytesWritten, totalBytes);
          },
        });
      await withIdleTimeout(timeoutMs, downloadContent, callerSignal).catch((error: Error) => {
        throw toDownloadError(error);
      });
      if (tempFile.size < expectedLength) throw new Error('The download is incomplete.');
    });
  },

  // React Native sends a file by its URI. Only browsers need the content.
  createFilePart: async (path, name, type) => ({ uri: pathToUri(path), name, type }) as unknown as Blob,

  createTextPart: (text, name, type) => ({ string: text, name, type }) as unknown as Blob,
  createJsonPart: (content) =>
    ({ string: JSON.stringify(content), type: 'application/json' }) as unknown as Blob,
};
