const INVALID_DIGIT = 0xff;

/** The value of each hexadecimal digit, by its character code. */
const DIGIT_VALUES = new Uint8Array(0x10000).fill(INVALID_DIGIT);
for (const digit of '0123456789abcdefABCDEF') DIGIT_VALUES[digit.charCodeAt(0)] = Number.parseInt(digit, 16);

/**
 * Reads numbers from records, with the lowest byte first. All records use the same buffer for speed, because a year has
 * about a hundred thousand of them.
 */
export class RecordReader {
  /** Length of the current record in bytes. */
  byteCount = 0;
  private bytes = new Uint8Array(256);
  private view = new DataView(this.bytes.buffer);

  /**
   * Decodes a record, so that its numbers can be read. Returns false if it isn't hexadecimal. Half a byte at the end is
   * ignored.
   */
  decodeRecord(hex: string): boolean {
    this.byteCount = hex.length >> 1;
    if (this.byteCount > this.bytes.length) {
      this.bytes = new Uint8Array(2 * this.byteCount);
      this.view = new DataView(this.bytes.buffer);
    }
    const { bytes } = this;
    // A half byte at the end isn't used, but it must be hexadecimal, too.
    let combinedDigits = hex.length % 2 ? (DIGIT_VALUES[hex.charCodeAt(hex.length - 1)] as number) : 0;
    for (let i = 0; i < this.byteCount; i++) {
      const highDigit = DIGIT_VALUES[hex.charCodeAt(2 * i)] as number;
      const lowDigit = DIGIT_VALUES[hex.charCodeAt(2 * i + 1)] as number;
      bytes[i] = (highDigit << 4) | lowDigit;
      combinedDigits |= highDigit | lowDigit;
    }
    return combinedDigits !== INVALID_DIGIT;
  }

  getUint8(offset: number): number {
    return this.view.getUint8(offset);
  }

  getUint16(offset: number): number {
    return this.view.getUint16(offset, true);
  }

  getUint32(offset: number): number {
    return this.view.getUint32(offset, true);
  }
}
