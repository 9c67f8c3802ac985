/*
 * Holds the latest firmware of each watch model and decides which version a watch is offered. The
 * decision depends on the installed version and on the offer that is set in the supplies.
 */
import { WatchAppearanceType } from '../../src/device/enumerations';
import type { Supplies } from './supplies';

export interface Firmware {
  version: string;
  releaseNotes: { english: string; chinese: string };
  /** Size in bytes. */
  size: number;
}

/** The latest firmware of each watch model. */
export const FIRMWARE: Readonly<Record<string, Firmware>> = {
  [WatchAppearanceType.square1]: {
    version: '1.0.13.0',
    releaseNotes: {
      english: 'Faster search for satellites. Longer battery life during workouts.',
      chinese: '更快搜索卫星。运动时续航更长。',
    },
    size: 1536 * 1024,
  },
  [WatchAppearanceType.square2]: {
    version: '2.1.5.0',
    releaseNotes: {
      english: 'Smoother animations. Better sleep detection.',
      chinese: '动画更流畅。睡眠检测更准确。',
    },
    size: 2048 * 1024,
  },
};

/** Returns the version that the cloud offers to a watch, or undefined if there is none. */
export function getOfferedVersion(
  latestVersion: string,
  installedVersion: string,
  offer: Supplies['firmware'],
) {
  if (offer === 'none') return undefined;
  if (isNewerVersion(latestVersion, installedVersion)) return latestVersion;
  if (offer === 'newest release') return undefined;
  const [major, minor, patch = 0] = parseVersion(installedVersion);
  return [major, minor, patch + 1, 0].join('.');
}

/**
 * Always returns four numbers, so that versions of different lengths can be compared: "V1.2"
 * becomes 1, 2, 0, 0.
 */
function parseVersion(version: string): number[] {
  const parts = version.replace(/^v/i, '').split('.').map(Number);
  return [0, 1, 2, 3].map((index) => parts[index] ?? 0);
}

function isNewerVersion(version: string, installedVersion: string): boolean {
  const [versionParts, installedParts] = [parseVersion(version), parseVersion(installedVersion)];
  const differentIndex = versionParts.findIndex((part, index) => part !== installedParts[index]);
  return differentIndex >= 0 && (versionParts[differentIndex] ?? 0) > (installedParts[differentIndex] ?? 0);
}
