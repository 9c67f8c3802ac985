import type { TranslationKey } from '../../i18n/registers';
import { padTwoDigits } from '../../platform/dates/calendar';

/** How hard the heart works, from the hardest. Each zone begins at its lowest heart rate and ends at the next one's. */
export const ZONES = [
  { title: 'heart_limit', from: 176, shownTo: 195, minutes: 'limitation' },
  // These two keys are the wrong way round in every language's texts.
  { title: 'heart_aerobic', from: 157, shownTo: 176, minutes: 'anaerobicEndurance' },
  { title: 'heart_anaerobic', from: 137, shownTo: 157, minutes: 'aerobicEndurance' },
  { title: 'heart_fat_burning', from: 117, shownTo: 137, minutes: 'fatBurning' },
  { title: 'heart_warm_up', from: 97, shownTo: 117, minutes: 'warmUp' },
] as const satisfies readonly { title: TranslationKey; from: number; shownTo: number; minutes: string }[];

export type ZoneMinutes = Partial<Record<(typeof ZONES)[number]['minutes'], number>>;

/** By zone, from the hardest. */
export const countInZones = (heartRates: readonly number[]): number[] =>
  ZONES.map(
    ({ from }, index) =>
      heartRates.filter((value) => value >= from && value < (ZONES[index - 1]?.from ?? Infinity)).length,
  );

const THOUSANDTHS = 1000;

/** The cloud counts in minutes, of which parts may be broken seconds. */
export const secondsInZones = (minutes: ZoneMinutes): number[] =>
  ZONES.map((zone) => {
    const seconds = (minutes[zone.minutes] ?? 0) * 60;
    // 2.05 minutes make 122.99999999999999 seconds.
    return Math.floor(Math.round(seconds * THOUSANDTHS) / THOUSANDTHS);
  });

export function shareOf(part: number, parts: readonly number[]): number {
  const sum = parts.reduce((total, value) => total + value, 0);
  return sum > 0 ? part / sum : 0;
}

/** "MM:SS", and with the hours before it from one hour on. */
export function _changeMinSecondText(seconds: number): string {
  const hours = Math.floor(seconds / 3600);
  const parts = [Math.floor((seconds % 3600) / 60), Math.floor(seconds % 60)];
  return (hours > 0 ? [hours, ...parts] : parts).map(padTwoDigits).join(':');
}
