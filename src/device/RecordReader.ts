const NO_DIGIT = 0xff;

/** The value of each character as a hexadecimal digit. */
const DIGITS = new Uint8Array(0x10000).fill(NO_DIGIT);
for (const digit of '0123456789abcdefABCDEF') DIGITS[digit.charCodeAt(0)] = Number.parseInt(digit, 16);

/**
 * Reads numbers out of one record after the other, their lowest byte first. All records share its bytes,
 * because a year holds a hundred thousand of them.
 */
export class RecordReader {
  /** In bytes. */
  length = 0;
  private bytes = new Uint8Array(256);
  private view = new DataView(this.bytes.buffer);

  /** Takes up the whole bytes of a record; false when its text is not hexadecimal. */
  open(text: string): boolean {
    this.length = text.length >> 1;
    if (this.length > this.bytes.length) {
      this.bytes = new Uint8Array(2 * this.length);
      this.view = new DataView(this.bytes.buffer);
    }
    const { bytes } = this;
    // Half a byte at the end is no number, but must be a digit.
    let seen = text.length % 2 ? (DIGITS[text.charCodeAt(text.length - 1)] as number) : 0;
    for (let i = 0; i < this.length; i++) {
      const high = DIGITS[text.charCodeAt(2 * i)] as number;
      const low = DIGITS[text.charCodeAt(2 * i + 1)] as number;
      bytes[i] = (high << 4) | low;
      seen |= high | low;
    }
    return seen !== NO_DIGIT;
  }

  uint8(at: number): number {
    return this.view.getUint8(at);
  }

  uint16(at: number): number {
    return this.view.getUint16(at, true);
  }

  uint32(at: number): number {
    return this.view.getUint32(at, true);
  }
}
