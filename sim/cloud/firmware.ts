import { WatchAppearanceType } from '../../src/device/enumerations';
import type { Supplies } from './supplies';

export interface Firmware {
  version: string;
  notes: { english: string; chinese: string };
  /** Bytes. */
  size: number;
}

/** The newest firmware of each model. */
export const FIRMWARE: Readonly<Record<string, Firmware>> = {
  [WatchAppearanceType.square1]: {
    version: '1.0.13.0',
    notes: {
      english: 'Faster search for satellites. Longer battery life during workouts.',
      chinese: '更快搜索卫星。运动时续航更长。',
    },
    size: 1536 * 1024,
  },
  [WatchAppearanceType.square2]: {
    version: '2.1.5.0',
    notes: {
      english: 'Smoother animations. Better sleep detection.',
      chinese: '动画更流畅。睡眠检测更准确。',
    },
    size: 2048 * 1024,
  },
};

/** The version that the cloud offers to a watch; undefined when there is none for it. */
export function offeredVersion(newest: string, installed: string, choice: Supplies['firmware']) {
  if (choice === 'none') return undefined;
  if (isNewer(newest, installed)) return newest;
  if (choice === 'newest release') return undefined;
  const [major, minor, patch = 0] = numbers(installed);
  return [major, minor, patch + 1, 0].join('.');
}

function numbers(version: string): number[] {
  const parts = version.replace(/^v/i, '').split('.').map(Number);
  return [0, 1, 2, 3].map((index) => parts[index] ?? 0);
}

function isNewer(version: string, installed: string): boolean {
  const [offered, current] = [numbers(version), numbers(installed)];
  const differing = offered.findIndex((part, index) => part !== current[index]);
  return differing >= 0 && (offered[differing] ?? 0) > (current[differing] ?? 0);
}
