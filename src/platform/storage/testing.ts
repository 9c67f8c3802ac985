/*
 * Replaces file storage in tests in two ways. One store maps full paths to bytes in memory, so its
 * folders exist only as the beginnings of paths. The other works on real files in a temporary
 * folder, with classes that turn the URIs they are given into paths for Node.
 */
import * as fs from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, dirname, join } from 'node:path';
import type { FileStoreApi } from './FileStoreApi';
import { pathToUri, uriToPath } from './fileUris';

/**
 * Being async, this rejects instead of throwing at the call, as a failing file operation would.
 */
const notImplemented = async () => {
  throw new Error("This function isn't implemented in tests.");
};

/** Creates a file store that keeps its files in memory. */
export function createTestFileStore(): FileStoreApi {
  const contentByPath = new Map<string, Uint8Array>();
  // Texts are stored as UTF-8. Byte arrays are kept without a copy, so changing one later changes
  // the stored file too.
  const toBytes = (content: string | Uint8Array) =>
    typeof content === 'string' ? new Uint8Array(Buffer.from(content)) : content;
  const readContent = async (path: string) => {
    // Phones need a moment to read a file. Tests then notice if the code deletes the file too early.
    await Promise.resolve();
    const content = contentByPath.get(path);
    // An empty file is an empty array, which is truthy, so only a missing file fails here.
    if (!content) throw new Error(`The file "${path}" doesn't exist.`);
    return content;
  };
  return {
    documentsFolder: '/documents',
    cacheFolder: '/cache',
    sharedFolder: '/shared',
    write: async (path, content) => void contentByPath.set(path, toBytes(content)),
    // A missing file counts as empty, so appending creates it.
    append: async (path, text) =>
      void contentByPath.set(
        path,
        Buffer.concat([contentByPath.get(path) ?? new Uint8Array(), Buffer.from(text)]),
      ),
    readBytes: readContent,
    readText: async (path) => Buffer.from(await readContent(path)).toString(),
    exists: async (path) => contentByPath.has(path),
    // A missing file has size 0, just like an empty one. Use `exists` to tell them apart.
    getSize: async (path) => contentByPath.get(path)?.length ?? 0,
    // The slash keeps "/cache2/a" out of "/cache". Files in subfolders are included:
    // "/cache/a/b.txt" is listed as "a/b.txt".
    list: async (folder) =>
      [...contentByPath.keys()]
        .filter((path) => path.startsWith(`${folder}/`))
        .map((path) => path.slice(folder.length + 1)),
    // The source is read first, so a missing one rejects and leaves the target unchanged.
    copy: async (from, to) => void contentByPath.set(to, await readContent(from)),
    remove: async (path) => void contentByPath.delete(path),
    removeFolder: notImplemented,
    download: notImplemented,
    createFilePart: notImplemented,
    createTextPart: (text, name, type) => new File([text], name, { type }),
    createJsonPart: (content) => new Blob([JSON.stringify(content)]),
  };
}

/**
 * Replaces the module "expo-file-system" of phones. Stores the files in a temporary folder of this computer, until all
 * tests have finished.
 */
export function createPhoneFileSystem(downloadFileAsync: jest.Mock) {
  const rootFolder = fs.mkdtempSync(join(tmpdir(), 'phone-'));
  // Jest accepts no hooks inside a running test, so call `createPhoneFileSystem` outside of test
  // bodies.
  afterAll(() => fs.rmSync(rootFolder, { recursive: true }));

  class FileOrFolder {
    readonly path: string;
    readonly name: string;

    constructor(uri: string) {
      this.path = uriToPath(uri);
      this.name = basename(this.path);
    }

    get exists(): boolean {
      return fs.existsSync(this.path);
    }

    delete(): void {
      // Without the `force` option, deleting a missing path throws.
      fs.rmSync(this.path, { recursive: true });
    }
  }

  class File extends FileOrFolder {
    static downloadFileAsync = downloadFileAsync;
    text = async () => fs.readFileSync(this.path, 'utf8');
    bytes = async () => fs.readFileSync(this.path);
    /**
     * Only the file on disk moves. This object keeps its old path, so `exists` is false
     * afterwards.
     */
    move = ({ path }: File) => fs.promises.rename(this.path, path);
    copy = ({ path }: File) => fs.promises.copyFile(this.path, path);

    get size(): number {
      return fs.statSync(this.path).size;
    }

    create({ intermediates = false }): void {
      // Without `intermediates`, a missing parent folder makes the write below throw. An existing
      // file is emptied.
      if (intermediates) fs.mkdirSync(dirname(this.path), { recursive: true });
      fs.writeFileSync(this.path, '');
    }

    write(content: string | Uint8Array, { append = false } = {}): void {
      fs.writeFileSync(this.path, content, { flag: append ? 'a' : 'w' });
    }
  }

  class Directory extends FileOrFolder {
    list(): FileOrFolder[] {
      const entries = fs.readdirSync(this.path, { withFileTypes: true });
      return entries.map((entry) => {
        const uri = pathToUri(join(this.path, entry.name));
        return entry.isFile() ? new File(uri) : new Directory(uri);
      });
    }
  }

  // Only the root folder exists so far. The first file in either folder needs `intermediates`,
  // unless the test creates the folder itself.
  const [document, cache] = ['documents', 'cache'].map((name) => ({
    uri: pathToUri(`${rootFolder}/${name}/`),
  }));
  return { File, Directory, Paths: { document, cache } };
}
