import type { TranslationKey } from '../../i18n/registers';
import type { HealthKeepMonitorThresholds } from '../../platform/native/watchSettings';

/** A value beyond which the watch speaks up. */
export interface Alert {
  field: keyof HealthKeepMonitorThresholds;
  title: TranslationKey;
  detail: TranslationKey;
  /** What the user can choose from, beside "off". */
  values: readonly number[];
  /** What the watch takes for "off". */
  offValue: 0 | 255;
  unit: 'BPM' | '%';
  /** Named by the detail until the watch has answered. */
  defaultValue?: number;
}

export const HEART_RATE_ALERTS: readonly Alert[] = [
  {
    field: 'staticHeartRateHigh',
    title: 'static_heart_rate_high_text',
    detail: 'static_heart_rate_high_detail',
    values: [100, 110, 120, 130, 140, 150],
    offValue: 255,
    unit: 'BPM',
    defaultValue: 120,
  },
  {
    field: 'staticHeartRateLow',
    title: 'static_heart_rate_low_text',
    detail: 'static_heart_rate_low_detail',
    values: [50, 45, 40],
    offValue: 0,
    unit: 'BPM',
    defaultValue: 100,
  },
  {
    field: 'sportHeartRateHigh',
    title: 'sport_heart_rate_high_text',
    detail: 'sport_heart_rate_high_detail',
    values: [155, 165, 175, 185, 195, 205],
    offValue: 255,
    unit: 'BPM',
    defaultValue: 200,
  },
];

export const BLOOD_OXYGEN_ALERTS: readonly Alert[] = [
  {
    field: 'staticBloodOxyLow',
    title: 'blood_oxygen_low_text',
    detail: 'blood_oxygen_low_detail',
    values: [80, 85, 90],
    offValue: 0,
    unit: '%',
  },
];

/** The order in which Android's native layer tells them, two digits each. */
const ANDROID_FIELD_ORDER = [
  'staticHeartRateLow',
  'staticHeartRateHigh',
  'sportHeartRateHigh',
  'staticBloodOxyLow',
] as const;

/** Fails with an answer that tells no thresholds: they must not be written back. */
export function parseThresholds(response: string | HealthKeepMonitorThresholds): HealthKeepMonitorThresholds {
  const thresholds =
    typeof response === 'string'
      ? Object.fromEntries(
          ANDROID_FIELD_ORDER.map((field, index) => [
            field,
            Number.parseInt(response.slice(2 * index, 2 * index + 2), 16),
          ]),
        )
      : { ...response };
  if (!ANDROID_FIELD_ORDER.every((field) => Number.isInteger(thresholds[field]))) {
    throw new Error('The watch has not told its thresholds.');
  }
  return thresholds as unknown as HealthKeepMonitorThresholds;
}
