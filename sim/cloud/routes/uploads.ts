import { invalidParameterFailure } from '../responses';

export function isUploadedFile(value: unknown): value is Buffer {
  return Buffer.isBuffer(value) && value.length > 0;
}

const IMAGE_SIGNATURES: readonly (readonly [type: string, start: string])[] = [
  ['image/png', '89504e47'],
  ['image/jpeg', 'ffd8ff'],
  ['image/gif', '47494638'],
  ['image/webp', '52494646'],
];

/**
 * Detects the type of an image by its content, because the app sends "multipart/form-data" as the type of each part.
 */
export function detectImageType(file: Buffer): string {
  const header = file.subarray(0, 4).toString('hex');
  const match = IMAGE_SIGNATURES.find(([, signature]) => header.startsWith(signature));
  if (!match) throw invalidParameterFailure('picture');
  return match[0];
}

const TRACK_PATTERN = /^(?:[0-9a-f]{2})*$/;

/** Returns the content of a track file. It's hexadecimal, whether a watch or a phone recorded it. */
export function readTrack(file: unknown): string {
  const track = Buffer.isBuffer(file) ? file.toString('latin1') : file;
  if (typeof track !== 'string' || !TRACK_PATTERN.test(track)) throw invalidParameterFailure('movementTrack');
  return track;
}
