import { getRandomValues } from 'expo-crypto';
import forge from 'node-forge/lib/forge';
import 'node-forge/lib/rsa';
import { base64Bytes, utf8Bytes } from './bytes';

const { raw } = forge.util.binary;

// Without the browser's source of random bytes the library would fall back on a weak one of its own.
Object.assign(forge.random, {
  seedFileSync: (count: number) => raw.encode(getRandomValues(new Uint8Array(count))),
});

/** Enciphers for the owner of the key; fails on a text that is too long for it. */
export function encryptForKey(publicKey: string, text: string): string {
  const key = forge.pki.publicKeyFromAsn1(forge.asn1.fromDer(raw.encode(base64Bytes(publicKey))));
  return forge.util.encode64(key.encrypt(raw.encode(utf8Bytes(text))));
}
