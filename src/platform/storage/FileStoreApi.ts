export interface DownloadOptions {
  headers?: Record<string, string>;
  /** After this time in which nothing has come, the download fails. */
  timeoutMs?: number;
  /** Ends the download when nobody waits for it any more. */
  signal?: AbortSignal;
  onProgress?: (received: number, total: number) => void;
}

/** The app's own files, by their whole path: a folder below, "/", and a name that may hold further folders. */
export interface FileStoreApi {
  readonly documents: string;
  readonly cache: string;
  /** Where an Android phone keeps what several apps share. */
  readonly shared: string;

  write(path: string, content: string | Uint8Array): Promise<void>;
  append(path: string, text: string): Promise<void>;
  readText(path: string): Promise<string>;
  readBytes(path: string): Promise<Uint8Array>;
  exists(path: string): Promise<boolean>;
  /** In bytes; 0 for a file that isn't there. */
  size(path: string): Promise<number>;
  /** The names of the files in a folder. */
  list(folder: string): Promise<string[]>;
  copy(from: string, to: string): Promise<void>;
  remove(path: string): Promise<void>;
  /** With all that is in it. */
  removeFolder(folder: string): Promise<void>;
  /** Fails with a `RefusedDownload` when the server answers with anything but the file. */
  download(url: string, path: string, options?: DownloadOptions): Promise<void>;
  /** The file as a part of a form. */
  createFilePart(path: string, name: string, type: string): Promise<Blob>;
  /** The same for a text that is in no file. */
  createTextPart(text: string, name: string, type: string): Blob;
  /** A record as a part of a form. */
  createJsonPart(content: object): Blob;
}

export class RefusedDownload extends Error {
  override readonly name = 'RefusedDownload';

  constructor(readonly status: number) {
    super(`The server answered the download with ${status}.`);
  }
}
