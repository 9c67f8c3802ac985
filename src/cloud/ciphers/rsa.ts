import { getRandomValues } from 'expo-crypto';
import forge from 'node-forge/lib/forge';
import 'node-forge/lib/rsa';
import { decodeBase64, encodeUtf8 } from './bytes';

const { raw: binaryString } = forge.util.binary;

// Use secure random bytes. Otherwise the library would fall back on its own weak generator.
Object.assign(forge.random, {
  seedFileSync: (count: number) => binaryString.encode(getRandomValues(new Uint8Array(count))),
});

/** Encrypts a text with a public key. Throws an error if the text is too long for it. */
export function encryptWithRsa(publicKey: string, text: string): string {
  const key = forge.pki.publicKeyFromAsn1(forge.asn1.fromDer(binaryString.encode(decodeBase64(publicKey))));
  return forge.util.encode64(key.encrypt(binaryString.encode(encodeUtf8(text))));
}
