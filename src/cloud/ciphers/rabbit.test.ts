/*
 * Checks the cipher against three published keys. Encrypting 48 zero bytes yields the bare key
 * stream, since XOR with zero changes nothing, and the stream is compared in blocks of 16 bytes.
 */
import { applyRabbitCipher } from './rabbit';

/** RFC 4503 prints its numbers with the highest byte first. */
const parsePrintedBytes = (hex: string) => Uint8Array.from(Buffer.from(hex, 'hex').reverse());

test.each([
  [
    '00000000000000000000000000000000',
    'b15754f036a5d6ecf56b45261c4af702',
    '88e8d815c59c0c397b696c4789c68aa7',
    'f416a1c3700cd451da68d1881673d696',
  ],
  [
    '912813292e3d36fe3bfc62f1dc51c3ac',
    '3d2df3c83ef627a1e97fc38487e2519c',
    'f576cd61f4405b8896bf53aa8554fc19',
    'e5547473fbdb43508ae53b20204d4c5e',
  ],
  [
    '8395741587e0c733e9e9ab01c09b0043',
    '0cb10dcda041cdac32eb5cfd02d0609b',
    '95fc9fca0f17015a7b7092114cff3ead',
    '9649e5de8bfc7f3f924147ad3a947428',
  ],
])('encrypts as in the examples of RFC 4503 (key %s)', (key, ...blocks) => {
  // Three blocks are needed to cover the state that is carried from one block to the next.
  const stream = applyRabbitCipher(parsePrintedBytes(key), new Uint8Array(48));
  expect(blocks.map((_, i) => stream.slice(i * 16, i * 16 + 16))).toEqual(blocks.map(parsePrintedBytes));
});
