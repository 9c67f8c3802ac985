import { cbc } from '@noble/ciphers/aes.js';
import { hmac } from '@noble/hashes/hmac.js';
import { md5 } from '@noble/hashes/legacy.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex } from '@noble/hashes/utils.js';
import { decodeBase64, decodeUtf8, encodeBase64, encodeUtf8 } from './ciphers/bytes';
import { CommonElement } from './ciphers/CommonElement';
import { applyRabbitCipher } from './ciphers/rabbit';
import { encryptWithRsa } from './ciphers/rsa';
import { X_VM_TOKEN_ID, X_VM_TOKEN_SECRET } from './cloudKeys';

const AES_BLOCK_BYTES = 16;
const RABBIT_KEY_BYTES = 16;

// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what it removes
const CONTROL_CHARACTERS = /[\u0000-\u0013\u0015-\u0018\u001a-\u001f]/g;

/** Encodes the digest as hexadecimal text before Base64, because the cloud does the same. */
function createSignature(key: string, message: string): string {
  return CommonElement._onBase64Encode(bytesToHex(hmac(sha256, encodeUtf8(key), encodeUtf8(message))));
}

function createRabbitKey(passphrase: string): Uint8Array {
  const key = new Uint8Array(RABBIT_KEY_BYTES);
  key.set(encodeUtf8(passphrase).subarray(0, RABBIT_KEY_BYTES));
  return key;
}

/** The ciphers, hashes and signatures that the app calculates itself. All texts are encoded as UTF-8. */
export const EncrypUtils = {
  /** Encrypts with RSA. Returns an empty string if the key is invalid or the text is too long for it. */
  _onRASEncrypt(publicKey: string, text: string): string {
    try {
      return encryptWithRsa(publicKey, text);
    } catch {
      return '';
    }
  },

  /**
   * Encrypts with AES. The text is padded with spaces to complete blocks. With `usesPkcs7`, a block of padding is
   * added.
   */
  _onAESEncrypt<Text extends string | null | undefined>(
    text: Text,
    key: string,
    iv: string,
    usesPkcs7 = false,
  ): string | Text {
    if (text == null) return text;
    const paddingLength = -encodeUtf8(text).length & (AES_BLOCK_BYTES - 1);
    const cipher = cbc(encodeUtf8(key), encodeUtf8(iv), { disablePadding: !usesPkcs7 });
    return encodeBase64(cipher.encrypt(encodeUtf8(text + ' '.repeat(paddingLength))));
  },

  /** Decrypts with AES. Removes the padding: spaces, or the control characters of PKCS#7. */
  _onAESDecrypt(cipherText: string, key: string, iv: string): string {
    const cipher = cbc(encodeUtf8(key), encodeUtf8(iv), { disablePadding: true });
    return EncrypUtils._delSpecialText(decodeUtf8(cipher.decrypt(decodeBase64(cipherText)))).trim();
  },

  /** Removes control characters. */
  _delSpecialText: (text: string) => text.replace(CONTROL_CHARACTERS, ''),

  /** Returns the signature of a login request. */
  _onGetXVmSignature: (timeStamp: string) =>
    createSignature(X_VM_TOKEN_SECRET, X_VM_TOKEN_ID + X_VM_TOKEN_SECRET + timeStamp),

  /** Returns a signature that proves to the cloud that the phone has the watch's key. */
  _onGetVmDeviceSignature: (mac: string, watchKey: string) => createSignature(watchKey, mac + watchKey),

  /** Returns the MD5 hash in upper case. */
  _onMD5Encrypt: (text: string) => EncrypUtils._onMD5EncryptHash(text).toUpperCase(),

  /** Returns the MD5 hash in lower case. */
  _onMD5EncryptHash: (text: string) => bytesToHex(md5(encodeUtf8(text))),

  /** Returns an HMAC authentication value that is signed with the hash of the password. */
  _onGetAuthentication(
    first: string,
    second: string,
    third: string,
    password: string,
    isPasswordHashed = false,
  ) {
    const key = (isPasswordHashed ? password : EncrypUtils._onMD5EncryptHash(password)).toUpperCase();
    return `hmac ${second.slice(17)}:${createSignature(key, first + second + third)}`;
  },

  /** Encrypts with the Rabbit stream cipher. Returns Base64. */
  _onRabbitEncrypt: (text: string, passphrase: string) =>
    encodeBase64(applyRabbitCipher(createRabbitKey(passphrase), encodeUtf8(text))),

  /** Decrypts the Base64 text that `_onRabbitEncrypt` returns. */
  _onRabbitDecrypt: (cipherText: string, passphrase: string) =>
    decodeUtf8(applyRabbitCipher(createRabbitKey(passphrase), decodeBase64(cipherText))),
};
