const BLOCK = 16;
const STEPS = [0x4d34d34d, 0xd34d34d3, 0x34d34d34];

const rotate = (word: number, bits: number) => (word << bits) | (word >>> (32 - bits));

/** The upper and the lower half of a word's square, laid over each other. */
function foldedSquare(word: number): number {
  const high = word >>> 16;
  const low = word & 0xffff;
  const upperHalf = high * high + Math.floor((high * low * 0x20000 + low * low) / 0x100000000);
  return upperHalf ^ Math.imul(word, word);
}

/** The stream cipher of RFC 4503 without a starting vector, its bytes in little-endian order. */
export function rabbit(key: Uint8Array, data: Uint8Array): Uint8Array {
  const words = new DataView(key.buffer, key.byteOffset, BLOCK);
  const part = (index: number) => words.getUint32((index % 4) * 4, true);
  const state = new Uint32Array(8);
  const counters = new Uint32Array(8);
  let carry = 0;

  const at = (from: Uint32Array, index: number) => from[index & 7] as number;

  function nextState(): void {
    const folded = new Uint32Array(8);
    for (let i = 0; i < 8; i++) {
      const sum = at(counters, i) + (STEPS[i % 3] as number) + carry;
      carry = sum > 0xffffffff ? 1 : 0;
      counters[i] = sum;
      folded[i] = foldedSquare((at(state, i) + at(counters, i)) >>> 0);
    }
    for (let i = 0; i < 8; i++) {
      const [one, two] = [at(folded, i + 7), at(folded, i + 6)];
      state[i] = at(folded, i) + (i % 2 ? rotate(one, 8) + two : rotate(one, 16) + rotate(two, 16));
    }
  }

  for (let i = 0; i < 4; i++) {
    state[2 * i] = part(i);
    state[2 * i + 1] = (part(i + 3) << 16) | (part(i + 2) >>> 16);
    counters[2 * i] = rotate(part(i + 2), 16);
    counters[2 * i + 1] = (part(i) & 0xffff0000) | (part(i + 1) & 0xffff);
  }
  for (let round = 0; round < 4; round++) nextState();
  for (let i = 0; i < 8; i++) counters[i] = at(counters, i) ^ at(state, i + 4);

  const result = Uint8Array.from(data);
  for (let start = 0; start < data.length; start += BLOCK) {
    nextState();
    const end = Math.min(start + BLOCK, data.length);
    for (let i = start; i < end; i++) {
      const word = ((i - start) >> 2) * 2;
      const stream = at(state, word) ^ (at(state, word + 5) >>> 16) ^ (at(state, word + 3) << 16);
      result[i] = (result[i] as number) ^ (stream >>> ((i % 4) * 8));
    }
  }
  return result;
}
