import { Buffer } from 'buffer';
import { getRandomBytes } from 'expo-crypto';

/** Creates a UUID of version 4. The browser's own function isn't available on pages loaded over HTTP. */
export function createUuid(): string {
  const hexDigits = Buffer.from(getRandomBytes(16)).toString('hex');
  const variantDigit = ((Number.parseInt(hexDigits.slice(16, 17), 16) & 3) | 8).toString(16);
  const groups = [
    hexDigits.slice(0, 8),
    hexDigits.slice(8, 12),
    `4${hexDigits.slice(13, 16)}`,
    variantDigit + hexDigits.slice(17, 20),
    hexDigits.slice(20),
  ];
  return groups.join('-');
}
