import { Buffer } from 'buffer';

export function utf8Bytes(text: string): Uint8Array {
  return Uint8Array.from(Buffer.from(text));
}

/** Fails on bytes that are no text, which is how a wrong key shows. */
export function utf8Text(bytes: Uint8Array): string {
  const given = Buffer.from(bytes);
  const text = given.toString();
  // In a browser, buffers compare with buffers only.
  if (!Buffer.from(text).equals(given)) throw new Error('These bytes are no UTF-8 text.');
  return text;
}

export function base64Text(bytes: Uint8Array): string {
  return Buffer.from(bytes).toString('base64');
}

/** Reads both alphabets, with or without the "=" at the end. */
export function base64Bytes(text: string): Uint8Array {
  return Uint8Array.from(Buffer.from(text, 'base64'));
}
