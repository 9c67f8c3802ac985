import { wrongParameter } from '../envelope';

export function isUpload(value: unknown): value is Buffer {
  return Buffer.isBuffer(value) && value.length > 0;
}

const PICTURES: readonly (readonly [type: string, start: string])[] = [
  ['image/png', '89504e47'],
  ['image/jpeg', 'ffd8ff'],
  ['image/gif', '47494638'],
  ['image/webp', '52494646'],
];

/** The type by the content, because the app names every part "multipart/form-data". */
export function pictureType(file: Buffer): string {
  const start = file.subarray(0, 4).toString('hex');
  const match = PICTURES.find(([, signature]) => start.startsWith(signature));
  if (!match) throw wrongParameter('picture');
  return match[0];
}

const TRACK = /^(?:[0-9a-f]{2})*$/;

/** A track file is hexadecimal text, whoever recorded it. */
export function trackText(file: unknown): string {
  const track = Buffer.isBuffer(file) ? file.toString('latin1') : file;
  if (typeof track !== 'string' || !TRACK.test(track)) throw wrongParameter('movementTrack');
  return track;
}
