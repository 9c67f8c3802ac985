import { SportTypeKey } from '../../device/sportTypes';
import { translateIfKey } from '../../i18n/lookup';
import { isolateLeftToRight } from '../../i18n/rightToLeft';
import { usesYearFirst } from '../../i18n/usesYearFirst';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { padTwoDigits } from '../../platform/dates/calendar';
import {
  convertPaceToUserUnit,
  convertSpeedToUserUnit,
  formatDistance,
  getPaceUnitLabel,
  getSpeedUnitLabel,
  usesMiles,
} from '../../platform/distances';
import { _onNumberWithCommas } from '../../platform/texts';
import { formatClockTime } from '../../stats/chart/chartLabels';
import { PACE_SPORTS, SPEED_SPORTS } from '../distanceSports';
import type { ExerciseHistoryItem } from '../workoutRecords';

export const formatWorkoutDistance = (kilometres: number) =>
  kilometres > 0 ? _onNumberWithCommas(formatDistance(kilometres)) : '0';

/** Formats the start time of a workout, e.g. "Mar 05 2026 1:05:09 PM". */
export function formatStartTime(dateTime: string, languageId: string): string {
  const [year, month, day] = [dateTime.slice(0, 4), dateTime.slice(5, 7), dateTime.slice(8, 10)];
  const time = formatClockTime(dateTime.slice(11, 19));
  if (usesYearFirst(languageId)) return `${year}/${month}/${day} ${time}`;
  return `${translateIfKey(DateTimeChangeTool.instance._onChangeMonths(Number(month)))} ${day} ${year} ${time}`;
}

const parseInteger = (text = '') => Number.parseInt(text, 10) || 0;

/** Formats the time per kilometre, e.g. "5'30", in the user's unit. */
function formatPace(pace: string | number): string {
  if (!usesMiles()) return `${isolateLeftToRight(String(pace))}${getPaceUnitLabel()}`;
  const [minutes, seconds] = String(pace).split("'");
  const secondsPerMile = convertPaceToUserUnit(parseInteger(minutes) * 60 + parseInteger(seconds));
  const pacePerMile = `${Math.floor(secondsPerMile / 60)}'${padTwoDigits(secondsPerMile % 60)}''`;
  return `${isolateLeftToRight(pacePerMile)}${getPaceUnitLabel()}`;
}

/** Speed at which the bar is full. 10 km/h for other sports. */
const FULL_BAR_SPEED_KMH: Readonly<Record<string, number>> = {
  [SportTypeKey.outdoor_walking]: 15,
  [SportTypeKey.outdoor_cycling]: 40,
};

/**
 * Returns the text and the filled share of the bar that shows the speed. Returns undefined for sports without a
 * distance, and for a run without one: the cloud then sends an empty pace.
 */
export function getSpeedBarProps({ sportType, avgPace, avgSpeed }: ExerciseHistoryItem) {
  const hasPace = PACE_SPORTS.includes(sportType) && avgPace !== undefined && /[1-9]/.test(String(avgPace));
  const hasSpeed = SPEED_SPORTS.includes(sportType) && avgSpeed !== undefined;
  if (!hasPace && !hasSpeed) return undefined;
  const speedFraction = (avgSpeed ?? 0.5) / (FULL_BAR_SPEED_KMH[sportType] ?? 10);
  return {
    text: hasPace ? formatPace(avgPace) : `${convertSpeedToUserUnit(avgSpeed ?? 0)}${getSpeedUnitLabel()}`,
    filledFraction: speedFraction < 0.01 ? 0.1 : Math.min(speedFraction, 1),
  };
}
