import { HealthFuctionType } from '../../src/device/enumerations';
import type { WatchNotice } from './reminders';
import type { SettingsState } from './settings';

/** What the watch has just measured for a while. */
export interface Measurement {
  type: 'pulse at rest' | 'pulse in motion' | 'blood oxygen';
  value: number;
}

/** What the watch says to it, or nothing where the wearer wants to hear nothing. */
export function getHealthAlert(
  { type, value }: Measurement,
  settings: SettingsState,
): WatchNotice | undefined {
  const { switches, thresholds } = settings;
  const isOxygen = type === 'blood oxygen';
  if (!switches[isOxygen ? HealthFuctionType.oxygen_detect : HealthFuctionType.heart_rate_detect]) {
    return undefined;
  }
  const { staticBloodOxyLow, staticHeartRateLow, staticHeartRateHigh, sportHeartRateHigh } = thresholds;
  if (isOxygen) return value < staticBloodOxyLow ? createNotice('Low blood oxygen', `${value}%`) : undefined;
  const maxHeartRate = type === 'pulse at rest' ? staticHeartRateHigh : sportHeartRateHigh;
  // 255 stands for no alert.
  if (value > maxHeartRate && maxHeartRate < 255) return createNotice('High heart rate', `${value} BPM`);
  const isLow = type === 'pulse at rest' && value < staticHeartRateLow;
  return isLow ? createNotice('Low heart rate', `${value} BPM`) : undefined;
}

const createNotice = (title: string, text: string): WatchNotice => ({ title, text });
