import { WatchAppearanceType } from '../../src/device/enumerations';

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

function numbers(version: string): number[] {
  const parts = version.replace(/^v/i, '').split('.').map(Number);
  return [0, 1, 2, 3].map((index) => parts[index] ?? 0);
}

export function isNewer(version: string, installed: string): boolean {
  const [offered, current] = [numbers(version), numbers(installed)];
  const differing = offered.findIndex((part, index) => part !== current[index]);
  return differing >= 0 && (offered[differing] ?? 0) > (current[differing] ?? 0);
}
