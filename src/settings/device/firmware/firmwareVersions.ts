import type { OtaVersionInfo } from '../../../cloud/access/VmDeviceAcess';

const VERSION_PART_COUNT = 4;

/** Splits a version such as "V1.0.12.0" into numbers. An invalid part becomes NaN, which is neither newer nor equal. */
const parseVersion = (version: string) =>
  version.toUpperCase().replace('V', '').split('.').map(parseVersionPart);

const parseVersionPart = (part: string) => (/^\d+$/.test(part) ? Number(part) : Number.NaN);

/** Whether the cloud's firmware is newer than the watch's. */
export function _dealWithOta(response: { data: readonly OtaVersionInfo[] }, currentVersion: string): boolean {
  const newParts = parseVersion(response.data[0]?.newVersion ?? '');
  const currentParts = parseVersion(currentVersion);
  for (let index = 0; index < VERSION_PART_COUNT; index++) {
    const [newPart = Number.NaN, currentPart = Number.NaN] = [newParts[index], currentParts[index]];
    if (newPart !== currentPart) return newPart > currentPart;
  }
  return false;
}
