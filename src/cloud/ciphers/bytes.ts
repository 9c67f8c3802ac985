import { Buffer } from 'buffer';

export function encodeUtf8(text: string): Uint8Array {
  return Uint8Array.from(Buffer.from(text));
}

/** Throws an error if the bytes aren't valid UTF-8. This shows that data was decrypted with a wrong key. */
export function decodeUtf8(bytes: Uint8Array): string {
  const input = Buffer.from(bytes);
  const text = input.toString();
  // In a browser, `equals` accepts only buffers.
  if (!Buffer.from(text).equals(input)) throw new Error("The bytes aren't valid UTF-8.");
  return text;
}

export function encodeBase64(bytes: Uint8Array): string {
  return Buffer.from(bytes).toString('base64');
}

/** Accepts standard and URL-safe Base64, with or without padding. */
export function decodeBase64(text: string): Uint8Array {
  return Uint8Array.from(Buffer.from(text, 'base64'));
}
