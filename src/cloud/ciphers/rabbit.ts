/**
 * Derives a key stream from a 16-byte key and XORs it with the data, so the same call encrypts and
 * decrypts. The key fills the state and the counters, four rounds mix them, and each further round
 * yields up to 16 bytes. Every call starts the stream anew.
 */
const BLOCK_BYTES = 16;
const COUNTER_STEPS = [0x4d34d34d, 0xd34d34d3, 0x34d34d34];

const rotateLeft = (word: number, bits: number) => (word << bits) | (word >>> (32 - bits));

/** Squares a 32-bit word, and combines the upper and the lower half of the result with XOR. */
function getFoldedSquare(word: number): number {
  // The full product could lose its low bits in a number, so the upper half is computed from
  // 16-bit halves. For 0x10000, high is 1 and low is 0: the result is 1 ^ 0 = 1.
  const high = word >>> 16;
  const low = word & 0xffff;
  const upperHalf = high * high + Math.floor((high * low * 0x20000 + low * low) / 0x100000000);
  return upperHalf ^ Math.imul(word, word);
}

/**
 * Encrypts or decrypts with the Rabbit stream cipher of RFC 4503, without an initialization vector. Bytes are in
 * little-endian order.
 */
export function applyRabbitCipher(key: Uint8Array, data: Uint8Array): Uint8Array {
  const keyView = new DataView(key.buffer, key.byteOffset, BLOCK_BYTES);
  const getKeyPart = (index: number) => keyView.getUint32((index % 4) * 4, true);
  const state = new Uint32Array(8);
  const counters = new Uint32Array(8);
  // Outlives each round: the carry of the last counter is added to the first one in the next
  // round.
  let carry = 0;

  const getWord = (words: Uint32Array, index: number) => words[index & 7] as number;

  function advanceState(): void {
    const foldedSquares = new Uint32Array(8);
    for (let i = 0; i < 8; i++) {
      const sum = getWord(counters, i) + (COUNTER_STEPS[i % 3] as number) + carry;
      carry = sum > 0xffffffff ? 1 : 0;
      counters[i] = sum;
      foldedSquares[i] = getFoldedSquare((getWord(state, i) + getWord(counters, i)) >>> 0);
    }
    for (let i = 0; i < 8; i++) {
      // Index i + 7 wraps to the word before i, and i + 6 to the one before that: 7 and 6 for i =
      // 0.
      const [firstSquare, secondSquare] = [getWord(foldedSquares, i + 7), getWord(foldedSquares, i + 6)];
      state[i] =
        getWord(foldedSquares, i) +
        (i % 2
          ? rotateLeft(firstSquare, 8) + secondSquare
          : rotateLeft(firstSquare, 16) + rotateLeft(secondSquare, 16));
    }
  }

  for (let i = 0; i < 4; i++) {
    state[2 * i] = getKeyPart(i);
    state[2 * i + 1] = (getKeyPart(i + 3) << 16) | (getKeyPart(i + 2) >>> 16);
    counters[2 * i] = rotateLeft(getKeyPart(i + 2), 16);
    counters[2 * i + 1] = (getKeyPart(i) & 0xffff0000) | (getKeyPart(i + 1) & 0xffff);
  }
  for (let round = 0; round < 4; round++) advanceState();
  for (let i = 0; i < 8; i++) counters[i] = getWord(counters, i) ^ getWord(state, i + 4);

  const result = Uint8Array.from(data);
  for (let start = 0; start < data.length; start += BLOCK_BYTES) {
    advanceState();
    const end = Math.min(start + BLOCK_BYTES, data.length);
    for (let i = start; i < end; i++) {
      // Bytes 0 to 3 of a block use state word 0, bytes 4 to 7 word 2, and so on up to word 6.
      const wordIndex = ((i - start) >> 2) * 2;
      const keyStreamWord =
        getWord(state, wordIndex) ^
        (getWord(state, wordIndex + 5) >>> 16) ^
        (getWord(state, wordIndex + 3) << 16);
      result[i] = (result[i] as number) ^ (keyStreamWord >>> ((i % 4) * 8));
    }
  }
  return result;
}
