import { Buffer } from 'buffer';
import { getRandomBytes } from 'expo-crypto';

/** Version 4. Browsers have a maker of their own, but not for pages that came over http. */
export function randomUuid(): string {
  const digits = Buffer.from(getRandomBytes(16)).toString('hex');
  const variant = ((Number.parseInt(digits.slice(16, 17), 16) & 3) | 8).toString(16);
  const groups = [
    digits.slice(0, 8),
    digits.slice(8, 12),
    `4${digits.slice(13, 16)}`,
    variant + digits.slice(17, 20),
    digits.slice(20),
  ];
  return groups.join('-');
}
