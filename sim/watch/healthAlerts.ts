import { HealthFuctionType } from '../../src/device/enumerations';
import type { WatchNotice } from './reminders';
import type { SettingsState } from './settings';

/** A value that the watch has just measured. */
export interface Measurement {
  type: 'heart rate at rest' | 'heart rate in motion' | 'blood oxygen';
  value: number;
}

/** Returns the alert for a measurement, or undefined if the value is normal or the measurement is switched off. */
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
  const maxHeartRate = type === 'heart rate at rest' ? staticHeartRateHigh : sportHeartRateHigh;
  // 255 means that the alert is switched off.
  if (value > maxHeartRate && maxHeartRate < 255) return createNotice('High heart rate', `${value} BPM`);
  const isLow = type === 'heart rate at rest' && value < staticHeartRateLow;
  return isLow ? createNotice('Low heart rate', `${value} BPM`) : undefined;
}

const createNotice = (title: string, text: string): WatchNotice => ({ title, text });
