import { createHash, createHmac, timingSafeEqual } from 'node:crypto';

export function digest(text: string): string {
  return createHash('sha256').update(text).digest('hex');
}

export function isSame(left: string, right: string): boolean {
  return timingSafeEqual(Buffer.from(digest(left)), Buffer.from(digest(right)));
}

/** The signature of a login: the Base64 of the digest's hexadecimal text. */
export function requestSignature(keyId: string, secret: string, timeStamp: string): string {
  const hex = createHmac('sha256', secret).update(`${keyId}${secret}${timeStamp}`).digest('hex');
  return Buffer.from(hex).toString('base64');
}

/** What the activation and the helpdesk service expect in "auth". */
export function serviceDigest(key: string, timeStamp: string): string {
  return createHash('md5').update(`${key}${timeStamp}`).digest('hex');
}
