import { HealthFuctionType } from '../../src/device/enumerations';
import type { WatchNotice } from './reminders';
import type { SettingsState } from './settings';

/** What the watch has just measured for a while. */
export interface Reading {
  kind: 'pulse at rest' | 'pulse in motion' | 'blood oxygen';
  value: number;
}

/** What the watch says to it, or nothing where the wearer wants to hear nothing. */
export function alertTo({ kind, value }: Reading, settings: SettingsState): WatchNotice | undefined {
  const { switches, thresholds } = settings;
  const isOxygen = kind === 'blood oxygen';
  if (!switches[isOxygen ? HealthFuctionType.oxygen_detect : HealthFuctionType.heart_rate_detect]) {
    return undefined;
  }
  const { staticBloodOxyLow, staticHeartRateLow, staticHeartRateHigh, sportHeartRateHigh } = thresholds;
  if (isOxygen) return value < staticBloodOxyLow ? notice('Low blood oxygen', `${value}%`) : undefined;
  const highest = kind === 'pulse at rest' ? staticHeartRateHigh : sportHeartRateHigh;
  // 255 stands for no alert.
  if (value > highest && highest < 255) return notice('High heart rate', `${value} BPM`);
  const isLow = kind === 'pulse at rest' && value < staticHeartRateLow;
  return isLow ? notice('Low heart rate', `${value} BPM`) : undefined;
}

const notice = (title: string, text: string): WatchNotice => ({ title, text });
