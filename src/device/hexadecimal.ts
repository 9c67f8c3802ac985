export function isHexadecimal(text: string): boolean {
  return /^[\da-f]*$/i.test(text);
}

/** Lower-case digits, filled up with zeros to the width and never cut. */
export function toHex(value = 0, width = 2): string {
  return value.toString(16).padStart(width, '0');
}

/** Turns the order of the bytes round; a text with half a byte has none. */
export function reverseBytes(text = ''): string | null {
  return text.length % 2 ? null : (text.match(/../g) ?? []).reverse().join('');
}
