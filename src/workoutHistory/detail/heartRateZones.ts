import type { TranslationKey } from '../../i18n/registers';
import { padTwoDigits } from '../../platform/dates/calendar';

/** Heart rate zones, starting with the highest. Each zone ends where the next higher one begins. */
export const HEART_RATE_ZONES = [
  { titleKey: 'heart_limit', minRate: 176, shownMaxRate: 195, minutesKey: 'limitation' },
  // The titles of these two zones are swapped on purpose, because the texts of the keys are swapped in all languages.
  { titleKey: 'heart_aerobic', minRate: 157, shownMaxRate: 176, minutesKey: 'anaerobicEndurance' },
  { titleKey: 'heart_anaerobic', minRate: 137, shownMaxRate: 157, minutesKey: 'aerobicEndurance' },
  { titleKey: 'heart_fat_burning', minRate: 117, shownMaxRate: 137, minutesKey: 'fatBurning' },
  { titleKey: 'heart_warm_up', minRate: 97, shownMaxRate: 117, minutesKey: 'warmUp' },
] as const satisfies readonly {
  titleKey: TranslationKey;
  minRate: number;
  shownMaxRate: number;
  minutesKey: string;
}[];

export type MinutesByZone = Partial<Record<(typeof HEART_RATE_ZONES)[number]['minutesKey'], number>>;

/** Returns how many of the heart rates are in each zone, starting with the highest zone. */
export const countRatesByZone = (heartRates: readonly number[]): number[] =>
  HEART_RATE_ZONES.map(
    ({ minRate }, index) =>
      heartRates.filter(
        (value) => value >= minRate && value < (HEART_RATE_ZONES[index - 1]?.minRate ?? Infinity),
      ).length,
  );

const ROUNDING_FACTOR = 1000;

/** Returns the seconds in each zone. The cloud returns minutes, possibly with fractions of a second. */
export const getSecondsByZone = (minutesByZone: MinutesByZone): number[] =>
  HEART_RATE_ZONES.map((zone) => {
    const seconds = (minutesByZone[zone.minutesKey] ?? 0) * 60;
    // Round first, because 2.05 minutes are 122.99999999999999 seconds.
    return Math.floor(Math.round(seconds * ROUNDING_FACTOR) / ROUNDING_FACTOR);
  });

export function getFraction(part: number, parts: readonly number[]): number {
  const sum = parts.reduce((total, value) => total + value, 0);
  return sum > 0 ? part / sum : 0;
}

/** Formats seconds as MM:SS, or as HH:MM:SS from one hour on. */
export function _changeMinSecondText(seconds: number): string {
  const hours = Math.floor(seconds / 3600);
  const minutesAndSeconds = [Math.floor((seconds % 3600) / 60), Math.floor(seconds % 60)];
  return (hours > 0 ? [hours, ...minutesAndSeconds] : minutesAndSeconds).map(padTwoDigits).join(':');
}
