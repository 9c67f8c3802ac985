import { getRandomValues } from 'expo-crypto';
import forge from 'node-forge/lib/forge';
import 'node-forge/lib/rsa';
import { decodeBase64, encodeUtf8 } from './bytes';

const { raw: binaryString } = forge.util.binary;

// Without the browser's source of random bytes the library would fall back on a weak one of its own.
Object.assign(forge.random, {
  seedFileSync: (count: number) => binaryString.encode(getRandomValues(new Uint8Array(count))),
});

/** Enciphers for the owner of the key; fails on a text that is too long for it. */
export function encryptWithRsa(publicKey: string, text: string): string {
  const key = forge.pki.publicKeyFromAsn1(forge.asn1.fromDer(binaryString.encode(decodeBase64(publicKey))));
  return forge.util.encode64(key.encrypt(binaryString.encode(encodeUtf8(text))));
}
