export interface DownloadOptions {
  headers?: Record<string, string>;
  /** The download fails if no data arrives for this long. */
  timeoutMs?: number;
  /** Aborts the download. */
  signal?: AbortSignal;
  onProgress?: (receivedBytes: number, totalBytes: number) => void;
}

/**
 * The app's files. A path consists of one of the folders below, "/", and a file name, which can contain further
 * folders.
 */
export interface FileStoreApi {
  readonly documentsFolder: string;
  readonly cacheFolder: string;
  /** The folder that apps on an Android phone share. */
  readonly sharedFolder: string;

  write(path: string, content: string | Uint8Array): Promise<void>;
  /** Adds a text to the end of a file, which is created if needed. */
  append(path: string, text: string): Promise<void>;
  readText(path: string): Promise<string>;
  readBytes(path: string): Promise<Uint8Array>;
  exists(path: string): Promise<boolean>;
  /** Returns the size in bytes, or 0 if there is no such file. */
  getSize(path: string): Promise<number>;
  /** Returns the names of the files in a folder. */
  list(folder: string): Promise<string[]>;
  copy(from: string, to: string): Promise<void>;
  remove(path: string): Promise<void>;
  /** Removes a folder and everything in it. */
  removeFolder(folder: string): Promise<void>;
  /** Downloads a file. Fails with `RefusedDownload` if the server responds with an error. */
  download(url: string, path: string, options?: DownloadOptions): Promise<void>;
  /** Returns a file as part of a form. */
  createFilePart(path: string, name: string, type: string): Promise<Blob>;
  /** Returns a text as part of a form, in the same way as a file. */
  createTextPart(text: string, name: string, type: string): Blob;
  /** Returns an object as part of a form, encoded as JSON. */
  createJsonPart(content: object): Blob;
}

export class RefusedDownload extends Error {
  override readonly name = 'RefusedDownload';

  constructor(readonly status: number) {
    super(`The server answered the download with ${status}.`);
  }
}
