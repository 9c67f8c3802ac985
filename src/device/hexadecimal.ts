export function isHexadecimal(text: string): boolean {
  return /^[\da-f]*$/i.test(text);
}

/** Returns lower-case hexadecimal digits, padded with zeros to the width. Longer numbers are not cut. */
export function toHex(value = 0, width = 2): string {
  return value.toString(16).padStart(width, '0');
}

/** Reverses the order of the bytes. Returns null if the text ends with half a byte. */
export function reverseBytes(text = ''): string | null {
  return text.length % 2 ? null : (text.match(/../g) ?? []).reverse().join('');
}
