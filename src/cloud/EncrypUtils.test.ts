/*
 * Checks `EncrypUtils` against Node's own crypto for RSA and HMAC, and by a round trip for AES and
 * Rabbit. The RSA key pair is generated here, because only its private key can show what was
 * encrypted.
 */
import { constants, createHmac, generateKeyPairSync, privateDecrypt } from 'node:crypto';
import { X_VM_TOKEN_ID, X_VM_TOKEN_SECRET } from './cloudKeys';
import { EncrypUtils } from './EncrypUtils';

const [key, iv] = ['0123456789abcdef', 'fedcba9876543210'];

describe('an encrypted password', () => {
  const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength: 1024 });
  const publicText = publicKey.export({ type: 'spki', format: 'der' }).toString('base64url');

  const decrypt = (cipherText: string) => {
    const padding = constants.RSA_NO_PADDING;
    // Keeps the padding in the decrypted block: 0, 2, random bytes other than zero, a zero, then
    // the text. The search for that zero starts at index 2 to skip the leading one.
    const block = privateDecrypt({ key: privateKey, padding }, Buffer.from(cipherText, 'base64'));
    expect([block[0], block[1]]).toEqual([0, 2]);
    return block.subarray(block.indexOf(0, 2) + 1).toString();
  };

  test('can be decrypted with the private key, and differs each time', () => {
    const texts = [1, 2].map(() => EncrypUtils._onRASEncrypt(publicText, 'Pässwörd 1'));
    expect(texts.map(decrypt)).toEqual(['Pässwörd 1', 'Pässwörd 1']);
    expect(texts[0]).toHaveLength(172);
    expect(texts[0]).not.toBe(texts[1]);
  });

  // Padding takes at least 11 of the key's 128 bytes, so 117 bytes fit and 118 don't.
  test.each([
    ['that is too long', publicText, 'x'.repeat(118)],
    ['with an invalid key', 'AAAA', 'x'],
  ])('is empty for a text %s', (_, publicKeyText, text) => {
    expect(EncrypUtils._onRASEncrypt(publicKeyText, text)).toBe('');
  });
});

test('signs a request with the Base64 of the hexadecimal digest', () => {
  const digest = createHmac('sha256', X_VM_TOKEN_SECRET)
    .update(`${X_VM_TOKEN_ID}${X_VM_TOKEN_SECRET}1700000000000`)
    .digest('hex');
  // Encodes the 64 hexadecimal characters, not the 32 bytes they stand for.
  expect(EncrypUtils._onGetXVmSignature('1700000000000')).toBe(Buffer.from(digest).toString('base64'));
});

test.each([
  ['sixteen letters!', false],
  ['Zoë', false],
  ['Zoë', true],
  ['sixteen letters!', true],
])('encrypts and decrypts %p (PKCS#7: %p)', (text, pkcs7) => {
  // `Zoë` has 4 bytes in UTF-8 and gets 12 spaces. The 16-byte text gets none, but PKCS#7 still
  // adds a whole block.
  expect(EncrypUtils._onAESDecrypt(EncrypUtils._onAESEncrypt(text, key, iv, pkcs7), key, iv)).toBe(text);
});

test('decrypts a text if the first 16 characters of the passphrase match', () => {
  const text = JSON.stringify({ name: 'Часы Kesto 2 ⌚' });
  const cipherText = EncrypUtils._onRabbitEncrypt(text, 'A passphrase that is long');
  // Both passphrases begin with `A passphrase tha`, which fills the 16-byte key.
  expect(EncrypUtils._onRabbitDecrypt(cipherText, 'A passphrase that differs later')).toBe(text);
  expect(() => EncrypUtils._onRabbitDecrypt(cipherText, 'another')).toThrow();
});

test('the two MD5 functions differ only in upper and lower case', () => {
  expect(EncrypUtils._onMD5EncryptHash('abc')).toBe('900150983cd24fb0d6963f7d28e17f72');
  expect(EncrypUtils._onMD5Encrypt('abc')).toBe('900150983CD24FB0D6963F7D28E17F72');
});
