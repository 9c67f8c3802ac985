import { getRandomBytes } from 'expo-crypto';
import { gzipSync } from 'fflate';
import type {
  PhoneAuthorisationOperations,
  PhoneCipherOperations,
  PhoneFileOperations,
} from '../../../src/platform/native/phoneFiles';
import { pathToUri } from '../../../src/platform/storage/fileUris';
import { decryptFilledValue, encryptPersonalValue } from '../../cloud/ciphers/personalData';
import { CommandFailure, Refusal } from '../failures';
import type { Services } from '../services';

const encrypt = (text: string) => encryptPersonalValue(text, getRandomBytes);

const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1);

export function phoneFiles({ simulation }: Services): PhoneFileOperations {
  const { kind, around } = simulation;
  const { files, cloud } = around;

  /** A file, or every file of a folder, each packed under its own name. */
  async function pack(path: string): Promise<Uint8Array> {
    const names = await files.list(path);
    const paths = names.length > 0 ? names.map((name) => `${path}/${name}`) : [path];
    const packed = await Promise.all(
      paths.map(async (one) => gzipSync(await files.readBytes(one), { filename: nameOf(one) })),
    );
    const archive = new Uint8Array(packed.reduce((length, part) => length + part.length, 0));
    packed.reduce((start, part) => {
      archive.set(part, start);
      return start + part.length;
    }, 0);
    return archive;
  }

  return {
    gzipCompressFile: async (path) => {
      const zipName = `${nameOf(path)}.gz`;
      const zipPath = `${files.cache}/${zipName}`;
      await files.write(zipPath, await pack(path));
      return kind === 'android' ? zipPath : { zipPath, zipName };
    },

    gzipCompressUploadInfo: (body, head) =>
      cloud.reportActivation(gzipSync(new TextEncoder().encode(JSON.stringify(body))), head),

    decodeImage: (picture) => around.readQrCode(picture),
    exportFile: async (path) => around.offerFile(nameOf(path), await files.readBytes(path)),

    // The address holds the token already.
    uploadImage: async (headers, localPath, contentType, uploadUrl) => {
      // A phone sends no Blob.
      const picture = new Uint8Array(await (await fetch(pathToUri(localPath))).arrayBuffer());
      return cloud.uploadPicture({ headers, picture, contentType, uploadUrl });
    },
  };
}

export function phoneCiphers(): PhoneCipherOperations {
  return {
    aesEncrypt: async (text) => encrypt(text),
    aesDecrypt: async (cipherText) => {
      const text = decryptFilledValue(cipherText);
      if (text === undefined) throw new Refusal(CommandFailure.other, 'This is no cipher text');
      return text;
    },
  };
}

export function phoneAuthorisations({ simulation, person }: Services): PhoneAuthorisationOperations {
  const { phone, around } = simulation;
  return {
    stravaAuth: async () => {
      if (!person.isWilling) return null;
      const stravaCode = encrypt(around.newId());
      phone.change({ stravaCode });
      return stravaCode;
    },
    getStravaCode: async () => phone.value.stravaCode ?? encrypt('null'),
    deleteStravaCode: async () => phone.change({ stravaCode: null }),
    refreshStravaToken: async () => undefined,
    initAppleHealth: async () => person.demand('the health data'),
  };
}
