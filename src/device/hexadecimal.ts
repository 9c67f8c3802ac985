const NO_DIGIT = 255;

/** Digits by character code. A table, because a year of records holds millions of them. */
const DIGITS = new Uint8Array(256).fill(NO_DIGIT);
for (let value = 0; value < 16; value++) {
  const digit = value.toString(16);
  DIGITS[digit.charCodeAt(0)] = value;
  DIGITS[digit.toUpperCase().charCodeAt(0)] = value;
}

export function isHexadecimal(text: string): boolean {
  for (let i = 0; i < text.length; i++)
    if ((DIGITS[text.charCodeAt(i)] ?? NO_DIGIT) === NO_DIGIT) return false;
  return true;
}

/** The unsigned number of up to four bytes in these characters of a hexadecimal text, its lowest byte first. */
export function littleEndian(text: string, start: number, end: number): number {
  let value = 0;
  for (let i = end - 2; i >= start; i -= 2) {
    const high = DIGITS[text.charCodeAt(i)] as number;
    const low = DIGITS[text.charCodeAt(i + 1)] as number;
    value = (value << 8) | (high << 4) | low;
  }
  return value >>> 0;
}

/** Turns the order of the bytes round; a text with half a byte has none. */
export function reversedBytes(text = ''): string | null {
  return text.length % 2 ? null : (text.match(/../g) ?? []).reverse().join('');
}
