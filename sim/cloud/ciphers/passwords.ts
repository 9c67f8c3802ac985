import {
  constants,
  createPrivateKey,
  type KeyObject,
  privateDecrypt,
  randomBytes,
  scryptSync,
  timingSafeEqual,
} from 'node:crypto';

/** Decrypts the passwords that the app encrypts with the cloud's public key. */
export class PasswordDecrypter {
  private readonly privateKey: KeyObject;

  constructor(privateKeyPem: string) {
    this.privateKey = createPrivateKey(privateKeyPem);
  }

  /** Returns the password, or undefined if the text wasn't encrypted with the public key. */
  decrypt(cipherText: string): string | undefined {
    let paddedBytes: Buffer;
    try {
      // Node.js refuses to remove this padding, so it is checked and removed here.
      paddedBytes = privateDecrypt(
        { key: this.privateKey, padding: constants.RSA_NO_PADDING },
        Buffer.from(cipherText, 'base64'),
      );
    } catch {
      return undefined;
    }
    const paddingEnd = paddedBytes.indexOf(0, 2);
    const isPadded = paddedBytes[0] === 0 && paddedBytes[1] === 2 && paddingEnd >= 10;
    return isPadded ? paddedBytes.subarray(paddingEnd + 1).toString('utf8') : undefined;
  }
}

// The app has the same rules for a new password.
const PASSWORD_PATTERN = /^(?=.*\d)(?=.*[a-z])(?=.*[A-Z])[A-Za-z\d~!#@$%^*&()_+{}[\]|\\;:'",<.>/?]{8,16}$/;

export function isValidPassword(password: string): boolean {
  return PASSWORD_PATTERN.test(password);
}

export function hashPassword(password: string): string {
  const salt = randomBytes(16);
  return `${salt.toString('base64')}:${scryptSync(password, salt, 32).toString('base64')}`;
}

export function verifyPassword(password: string, storedHash: string): boolean {
  const [salt = '', hash = ''] = storedHash.split(':');
  const expectedHash = Buffer.from(hash, 'base64');
  return (
    expectedHash.length === 32 &&
    timingSafeEqual(scryptSync(password, Buffer.from(salt, 'base64'), 32), expectedHash)
  );
}
