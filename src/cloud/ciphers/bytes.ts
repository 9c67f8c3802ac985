import { Buffer } from 'buffer';

export function encodeUtf8(text: string): Uint8Array {
  return Uint8Array.from(Buffer.from(text));
}

/** Fails on bytes that are no text, which is how a wrong key shows. */
export function decodeUtf8(bytes: Uint8Array): string {
  const input = Buffer.from(bytes);
  const text = input.toString();
  // In a browser, buffers compare with buffers only.
  if (!Buffer.from(text).equals(input)) throw new Error('These bytes are no UTF-8 text.');
  return text;
}

export function encodeBase64(bytes: Uint8Array): string {
  return Buffer.from(bytes).toString('base64');
}

/** Reads both alphabets, with or without the "=" at the end. */
export function decodeBase64(text: string): Uint8Array {
  return Uint8Array.from(Buffer.from(text, 'base64'));
}
