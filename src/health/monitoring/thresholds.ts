import type { TranslationKey } from '../../i18n/registers';
import type { HealthKeepMonitorThresholds } from '../../platform/native/watchSettings';

/** A threshold at which the watch alerts its wearer. */
export interface HealthAlert {
  field: keyof HealthKeepMonitorThresholds;
  titleKey: TranslationKey;
  detailKey: TranslationKey;
  /** The values that the user can select in addition to "off". */
  selectableValues: readonly number[];
  /** The value that means "off" for the watch. */
  offValue: 0 | 255;
  unit: 'BPM' | '%';
  /** The value in the detail text until the watch has responded. */
  defaultValue?: number;
}

export const HEART_RATE_ALERTS: readonly HealthAlert[] = [
  {
    field: 'staticHeartRateHigh',
    titleKey: 'static_heart_rate_high_text',
    detailKey: 'static_heart_rate_high_detail',
    selectableValues: [100, 110, 120, 130, 140, 150],
    offValue: 255,
    unit: 'BPM',
    defaultValue: 120,
  },
  {
    field: 'staticHeartRateLow',
    titleKey: 'static_heart_rate_low_text',
    detailKey: 'static_heart_rate_low_detail',
    selectableValues: [50, 45, 40],
    offValue: 0,
    unit: 'BPM',
    defaultValue: 100,
  },
  {
    field: 'sportHeartRateHigh',
    titleKey: 'sport_heart_rate_high_text',
    detailKey: 'sport_heart_rate_high_detail',
    selectableValues: [155, 165, 175, 185, 195, 205],
    offValue: 255,
    unit: 'BPM',
    defaultValue: 200,
  },
];

export const BLOOD_OXYGEN_ALERTS: readonly HealthAlert[] = [
  {
    field: 'staticBloodOxyLow',
    titleKey: 'blood_oxygen_low_text',
    detailKey: 'blood_oxygen_low_detail',
    selectableValues: [80, 85, 90],
    offValue: 0,
    unit: '%',
  },
];

/** The order of the thresholds in the string that Android's native module returns. Each has two hexadecimal digits. */
const ANDROID_FIELD_ORDER = [
  'staticHeartRateLow',
  'staticHeartRateHigh',
  'sportHeartRateHigh',
  'staticBloodOxyLow',
] as const;

/** Parses the thresholds from the watch. Throws if one is missing, so that invalid values are never written back. */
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
    throw new Error('The watch has sent no valid thresholds.');
  }
  return thresholds as unknown as HealthKeepMonitorThresholds;
}
