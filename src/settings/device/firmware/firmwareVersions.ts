import type { OtaVersionInfo } from '../../../cloud/access/VmDeviceAcess';

const PART_COUNT = 4;

/** "V1.0.12.0" as numbers. A part that is missing, or is no number, is neither newer nor equal. */
const parseVersion = (version: string) => version.toUpperCase().replace('V', '').split('.').map(parsePart);

const parsePart = (part: string) => (/^\d+$/.test(part) ? Number(part) : Number.NaN);

/** Whether the cloud offers firmware newer than the watch has. */
export function _dealWithOta(response: { data: readonly OtaVersionInfo[] }, currentVersion: string): boolean {
  const newParts = parseVersion(response.data[0]?.newVersion ?? '');
  const currentParts = parseVersion(currentVersion);
  for (let index = 0; index < PART_COUNT; index++) {
    const [newPart = Number.NaN, currentPart = Number.NaN] = [newParts[index], currentParts[index]];
    if (newPart !== currentPart) return newPart > currentPart;
  }
  return false;
}
