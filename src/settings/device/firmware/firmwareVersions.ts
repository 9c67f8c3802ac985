import type { OtaVersionInfo } from '../../../cloud/access/VmDeviceAcess';

const PARTS = 4;

/** "V1.0.12.0" as numbers. A part that is missing, or is no number, is neither newer nor equal. */
const numbersOf = (version: string) => version.toUpperCase().replace('V', '').split('.').map(decimal);

const decimal = (part: string) => (/^\d+$/.test(part) ? Number(part) : Number.NaN);

/** Whether the cloud offers firmware newer than the watch has. */
export function _dealWithOta(reply: { data: readonly OtaVersionInfo[] }, currentVersion: string): boolean {
  const offered = numbersOf(reply.data[0]?.newVersion ?? '');
  const current = numbersOf(currentVersion);
  for (let part = 0; part < PARTS; part++) {
    const [theirs = Number.NaN, ours = Number.NaN] = [offered[part], current[part]];
    if (theirs !== ours) return theirs > ours;
  }
  return false;
}
