import type { TranslationKey } from '../../i18n/registers';
import { padTwoDigits } from '../../platform/dates/calendar';

/** Heart rate zones, starting with the highest. Each zone ends where the next higher one begins. */
export const ZONES = [
  { title: 'heart_limit', minRate: 176, shownMaxRate: 195, minutesKey: 'limitation' },
  // The titles of these two zones are swapped on purpose, because the texts of the keys are swapped in all languages.
  { title: 'heart_aerobic', minRate: 157, shownMaxRate: 176, minutesKey: 'anaerobicEndurance' },
  { title: 'heart_anaerobic', minRate: 137, shownMaxRate: 157, minutesKey: 'aerobicEndurance' },
  { title: 'heart_fat_burning', minRate: 117, shownMaxRate: 137, minutesKey: 'fatBurning' },
  { title: 'heart_warm_up', minRate: 97, shownMaxRate: 117, minutesKey: 'warmUp' },
] as const satisfies readonly {
  title: TranslationKey;
  minRate: number;
  shownMaxRate: number;
  minutesKey: string;
}[];

export type MinutesByZone = Partial<Record<(typeof ZONES)[number]['minutesKey'], number>>;

/** Returns how many of the heart rates are in each zone, starting with the highest zone. */
export const countRatesByZone = (heartRates: readonly number[]): number[] =>
  ZONES.map(
    ({ minRate }, index) =>
      heartRates.filter((value) => value >= minRate && value < (ZONES[index - 1]?.minRate ?? Infinity))
        .length,
  );

const ROUNDING_FACTOR = 1000;

/** Returns the seconds in each zone. The cloud returns minutes, possibly with fractions of a second. */
export const convertToSeconds = (minutesByZone: MinutesByZone): number[] =>
  ZONES.map((zone) => {
    const seconds = (minutesByZone[zone.minutesKey] ?? 0) * 60;
    // Round first, because 2.05 minutes are 122.99999999999999 seconds.
    return Math.floor(Math.round(seconds * ROUNDING_FACTOR) / ROUNDING_FACTOR);
  });

export function getShare(part: number, parts: readonly number[]): number {
  const sum = parts.reduce((total, value) => total + value, 0);
  return sum > 0 ? part / sum : 0;
}

/** Formats seconds as MM:SS, or as HH:MM:SS from one hour on. */
export function _changeMinSecondText(seconds: number): string {
  const hours = Math.floor(seconds / 3600);
  const minutesAndSeconds = [Math.floor((seconds % 3600) / 60), Math.floor(seconds % 60)];
  return (hours > 0 ? [hours, ...minutesAndSeconds] : minutesAndSeconds).map(padTwoDigits).join(':');
}
