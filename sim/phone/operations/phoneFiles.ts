/*
 * Implements the phone's operations for files, encrypted text and authorization on top of the
 * simulated environment. Files are compressed here before they are saved or reported, while
 * uploads pass their bytes on to the cloud. The Strava code is encrypted before it enters the
 * phone state, so what the app reads back has to go through `aesDecrypt`.
 */
import { getRandomBytes } from 'expo-crypto';
import { gzipSync } from 'fflate';
import type {
  PhoneAuthorizationOperations,
  PhoneCipherOperations,
  PhoneFileOperations,
} from '../../../src/platform/native/phoneFiles';
import { pathToUri } from '../../../src/platform/storage/fileUris';
import { decryptPaddedValue, encryptPersonalValue } from '../../cloud/ciphers/personalData';
import { CommandFailureCode, OperationFailure } from '../failures';
import type { Services } from '../services';

const encryptText = (text: string) => encryptPersonalValue(text, getRandomBytes);

/**
 * Without a slash, `lastIndexOf` gives -1 and the slice starts at 0, so the whole text is
 * returned.
 */
const getFileName = (path: string) => path.slice(path.lastIndexOf('/') + 1);

export function createFileOperations({ simulation }: Services): PhoneFileOperations {
  const { os, environment } = simulation;
  const { files, cloud } = environment;

  /** Compresses a file, or all files of a folder. Each keeps its own name in the archive. */
  async function compressFiles(path: string): Promise<Uint8Array> {
    const fileNames = await files.list(path);
    // An empty listing is taken to mean that the path is a single file.
    const paths = fileNames.length > 0 ? fileNames.map((name) => `${path}/${name}`) : [path];
    const compressedFiles = await Promise.all(
      paths.map(async (filePath) =>
        gzipSync(await files.readBytes(filePath), { filename: getFileName(filePath) }),
      ),
    );
    // The gzip format allows several compressed members in a row, so the parts can simply be
    // joined. The total length is needed first because a `Uint8Array` can't grow.
    const archive = new Uint8Array(compressedFiles.reduce((length, file) => length + file.length, 0));
    // The running value is the offset of the next part: parts of 10 and 20 bytes start at 0 and
    // 10.
    compressedFiles.reduce((offset, file) => {
      archive.set(file, offset);
      return offset + file.length;
    }, 0);
    return archive;
  }

  return {
    gzipCompressFile: async (path) => {
      const zipName = `${getFileName(path)}.gz`;
      const zipPath = `${files.cacheFolder}/${zipName}`;
      await files.write(zipPath, await compressFiles(path));
      // Android gets just the path, iOS an object that also holds the name.
      return os === 'android' ? zipPath : { zipPath, zipName };
    },

    gzipCompressUploadInfo: (body, headers) =>
      cloud.reportActivation(gzipSync(new TextEncoder().encode(JSON.stringify(body))), headers),

    decodeImage: (imageUri) => environment.readQrCode(imageUri),
    exportFile: async (path) => environment.downloadFile(getFileName(path), await files.readBytes(path)),

    // The upload URL already contains the token.
    uploadImage: async (headers, localPath, contentType, uploadUrl) => {
      // Phones can't send a Blob, so read the bytes.
      const image = new Uint8Array(await (await fetch(pathToUri(localPath))).arrayBuffer());
      return cloud.uploadImage({ headers, image, contentType, uploadUrl });
    },
  };
}

export function createCipherOperations(): PhoneCipherOperations {
  return {
    aesEncrypt: async (text) => encryptText(text),
    aesDecrypt: async (cipherText) => {
      // An undefined result means that the input was not encrypted, which becomes a rejection. An
      // empty text is still a valid result.
      const text = decryptPaddedValue(cipherText);
      if (text === undefined)
        throw new OperationFailure(CommandFailureCode.other, 'The text is not encrypted');
      return text;
    },
  };
}

export function createAuthorizationOperations({ simulation, user }: Services): PhoneAuthorizationOperations {
  const { phoneState, environment } = simulation;
  return {
    stravaAuth: async () => {
      // A refusal gives null and leaves a code that was stored earlier untouched.
      if (!user.acceptsRequests) return null;
      const stravaCode = encryptText(environment.createId());
      phoneState.update({ stravaCode });
      return stravaCode;
    },
    // Callers get cipher text even if no code is stored; it then decrypts to the word "null".
    getStravaCode: async () => phoneState.value.stravaCode ?? encryptText('null'),
    deleteStravaCode: async () => phoneState.update({ stravaCode: null }),
    refreshStravaToken: async () => undefined,
    initAppleHealth: async () => user.requireConsent('the health data'),
  };
}
