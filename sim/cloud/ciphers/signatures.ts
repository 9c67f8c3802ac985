import { createHash, createHmac, timingSafeEqual } from 'node:crypto';

export function createDigest(text: string): string {
  return createHash('sha256').update(text).digest('hex');
}

export function isEqualInConstantTime(left: string, right: string): boolean {
  return timingSafeEqual(Buffer.from(createDigest(left)), Buffer.from(createDigest(right)));
}

/** Returns the signature of a login: the hexadecimal digest, encoded as Base64. */
export function createLoginSignature(keyId: string, secret: string, timeStamp: string): string {
  const hexSignature = createHmac('sha256', secret).update(`${keyId}${secret}${timeStamp}`).digest('hex');
  return Buffer.from(hexSignature).toString('base64');
}

/** Returns what the activation service and the helpdesk expect in the header "auth". */
export function createServiceDigest(key: string, timeStamp: string): string {
  return createHash('md5').update(`${key}${timeStamp}`).digest('hex');
}
