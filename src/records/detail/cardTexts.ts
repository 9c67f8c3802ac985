/*
 * Turns the numbers and times of a workout into the short texts of a card, and for sports with a
 * pace or speed also into a bar's text and share. Units follow the user's choice of miles, the
 * date's order follows the language.
 */
import { SportTypeKey } from '../../device/sportTypes';
import { translateIfKey } from '../../i18n/lookup';
import { isolateLeftToRight } from '../../i18n/rightToLeft';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import {
  convertPace,
  convertSpeed,
  formatDistance,
  getPaceUnitLabel,
  getSpeedUnitLabel,
  usesMiles,
} from '../../platform/distances';
import { _onNumberWithCommas } from '../../platform/texts';
import { timeLabel } from '../../stats/chart/labels';
import { PACE_SPORTS, SPEED_SPORTS } from '../distanceSports';
import type { ExerciseHistoryItem } from '../workoutRecords';

export const wayText = (kilometres: number) =>
  kilometres > 0 ? _onNumberWithCommas(formatDistance(kilometres)) : '0';

export function startText(dateTime: string, languageId: string): string {
  // Cut by position, so no time zone can shift the day: "2026-03-09 07:05:00" gives 2026, 03 and
  // 09, and 07:05:00 goes to timeLabel.
  const [year, month, day] = [dateTime.slice(0, 4), dateTime.slice(5, 7), dateTime.slice(8, 10)];
  const time = timeLabel(dateTime.slice(11, 19));
  if (languageId.startsWith('zh')) return `${year}/${month}/${day} ${time}`;
  return `${translateIfKey(DateTimeChangeTool.instance._onChangeMonths(Number(month)))} ${day} ${year} ${time}`;
}

const wholeNumber = (text = '') => Number.parseInt(text, 10) || 0;

/** From the time for a kilometre, such as "5'30". */
function paceText(pace: string | number): string {
  if (!usesMiles()) return `${isolateLeftToRight(String(pace))}${getPaceUnitLabel()}`;
  const [minutes, seconds] = String(pace).split("'");
  // "5'30" becomes 5 * 60 + 30 = 330 seconds before it is converted. A plain 0 has no seconds
  // part, which then counts as 0.
  const mile = convertPace(wholeNumber(minutes) * 60 + wholeNumber(seconds));
  // Seconds of 0 are left out: 531 reads 8'51'', but 540 reads 9'.
  const rest = mile % 60;
  return `${isolateLeftToRight(`${Math.floor(mile / 60)}'${rest ? `${rest}''` : ''}`)}${getPaceUnitLabel()}`;
}

/** In kilometres an hour: who is as fast as this has a full bar. */
const FULL_SPEED: Readonly<Record<string, number>> = {
  [SportTypeKey.outdoor_walking]: 15,
  [SportTypeKey.outdoor_cycling]: 40,
};

/** How fast it went, and how much of the bar that fills. Nothing for a sport that stays in its place. */
export function speedBar({ sportType, avgPace, avgSpeed }: ExerciseHistoryItem) {
  const isPaced = PACE_SPORTS.includes(sportType) && avgPace !== undefined;
  const isTimed = SPEED_SPORTS.includes(sportType) && avgSpeed !== undefined;
  if (!isPaced && !isTimed) return undefined;
  // Without a speed 0.5 stands in, so a paced sport with a full speed of 10 gets 0.05.
  const share = (avgSpeed ?? 0.5) / (FULL_SPEED[sportType] ?? 10);
  return {
    text: isPaced ? paceText(avgPace) : `${convertSpeed(avgSpeed ?? 0)}${getSpeedUnitLabel()}`,
    share: share < 0.01 ? 0.1 : Math.min(share, 1),
  };
}
