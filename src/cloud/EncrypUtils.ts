import { cbc } from '@noble/ciphers/aes.js';
import { hmac } from '@noble/hashes/hmac.js';
import { md5 } from '@noble/hashes/legacy.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex } from '@noble/hashes/utils.js';
import { base64Bytes, base64Text, utf8Bytes, utf8Text } from './ciphers/bytes';
import { CommonElement } from './ciphers/CommonElement';
import { rabbit } from './ciphers/rabbit';
import { encryptForKey } from './ciphers/rsa';
import { X_VM_TOKEN_ID, X_VM_TOKEN_SECRET } from './cloudKeys';

const AES_BLOCK = 16;
const RABBIT_KEY = 16;

// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what it removes
const CONTROL_CHARACTERS = /[\u0000-\u0013\u0015-\u0018\u001a-\u001f]/g;

/** The cloud signs with the Base64 of the digest's hexadecimal text, not of its bytes. */
function signature(key: string, message: string): string {
  return CommonElement._onBase64Encode(bytesToHex(hmac(sha256, utf8Bytes(key), utf8Bytes(message))));
}

function rabbitKey(passphrase: string): Uint8Array {
  const key = new Uint8Array(RABBIT_KEY);
  key.set(utf8Bytes(passphrase).subarray(0, RABBIT_KEY));
  return key;
}

/** Every cipher, digest and signature that the app makes itself. Texts enter them as UTF-8. */
export const EncrypUtils = {
  /** Empty when the key is none or the text too long for it. */
  _onRASEncrypt(publicKey: string, text: string): string {
    try {
      return encryptForKey(publicKey, text);
    } catch {
      return '';
    }
  },

  _onAESEncrypt<Plain extends string | null | undefined>(
    text: Plain,
    key: string,
    iv: string,
    pkcs7 = false,
  ): string | Plain {
    if (text == null) return text;
    const missing = -utf8Bytes(text).length & (AES_BLOCK - 1);
    const cipher = cbc(utf8Bytes(key), utf8Bytes(iv), { disablePadding: !pkcs7 });
    return base64Text(cipher.encrypt(utf8Bytes(text + ' '.repeat(missing))));
  },

  /** Peers pad with blanks or by PKCS#7: whichever way gives a text holds. */
  _onAESDecrypt(cipherText: string, key: string, iv: string): string {
    const decrypt = (disablePadding: boolean) => {
      const bytes = cbc(utf8Bytes(key), utf8Bytes(iv), { disablePadding }).decrypt(base64Bytes(cipherText));
      return EncrypUtils._delSpecialText(utf8Text(bytes)).trim();
    };
    try {
      return decrypt(true);
    } catch {
      return decrypt(false);
    }
  },

  _delSpecialText: (text: string) => text.replace(CONTROL_CHARACTERS, ''),

  _onGetXVmSignature: (timeStamp: string) =>
    signature(X_VM_TOKEN_SECRET, X_VM_TOKEN_ID + X_VM_TOKEN_SECRET + timeStamp),

  _onGetVmDeviceSignature: (mac: string, watchKey: string) => signature(watchKey, mac + watchKey),

  _onMD5Encrypt: (text: string) => EncrypUtils._onMD5EncryptHash(text).toUpperCase(),

  _onMD5EncryptHash: (text: string) => bytesToHex(md5(utf8Bytes(text))),

  _onGetAuthentication(first: string, second: string, third: string, password: string, isDigest = false) {
    const key = (isDigest ? password : EncrypUtils._onMD5EncryptHash(password)).toUpperCase();
    return `hmac ${second.slice(17)}:${signature(key, first + second + third)}`;
  },

  _onRabbitEncrypt: (text: string, passphrase: string) =>
    base64Text(rabbit(rabbitKey(passphrase), utf8Bytes(text))),

  _onRabbitDecrypt: (cipherText: string, passphrase: string) =>
    utf8Text(rabbit(rabbitKey(passphrase), base64Bytes(cipherText))),
};
