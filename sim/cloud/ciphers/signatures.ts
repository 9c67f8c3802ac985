import { createHash, createHmac, timingSafeEqual } from 'node:crypto';

export function createDigest(text: string): string {
  return createHash('sha256').update(text).digest('hex');
}

export function isEqualInConstantTime(left: string, right: string): boolean {
  return timingSafeEqual(Buffer.from(createDigest(left)), Buffer.from(createDigest(right)));
}

/** The signature of a login: the Base64 of the digest's hexadecimal text. */
export function createLoginSignature(keyId: string, secret: string, timeStamp: string): string {
  const hex = createHmac('sha256', secret).update(`${keyId}${secret}${timeStamp}`).digest('hex');
  return Buffer.from(hex).toString('base64');
}

/** What the activation and the helpdesk service expect in "auth". */
export function createServiceDigest(key: string, timeStamp: string): string {
  return createHash('md5').update(`${key}${timeStamp}`).digest('hex');
}
