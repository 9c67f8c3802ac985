import { Strings, StringsWithParams, translateIfKey } from '../../i18n/lookup';
import { isRightToLeftText, RIGHT_TO_LEFT_MARK } from '../../i18n/rightToLeft';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { usesTwelveHourClock } from '../../platform/userTimeFormat';
import { DateType } from '../period/DateType';

/** The part of the period that a point or bar stands for. */
export interface ChartInterval {
  /** For parts of a day: the start time as "HH:mm". */
  time?: string;
  /** For parts of a longer period: the weekday (Monday is 1), the day of the month or the month. */
  index: number;
}

export function formatIntervalLabel(type: DateType, { time, index }: ChartInterval): string {
  if (time) return formatClockTime(time);
  if (type === DateType.dateType_month) return `${index}${Strings('day')}`;
  const dateTool = DateTimeChangeTool.instance;
  const name =
    type === DateType.dateType_year
      ? translateIfKey(dateTool._onChangeMonths(index))
      : Strings(dateTool._onChangeWeekday(index));
  // Charts are read from left to right. Without the mark, the apostrophe of a Hebrew weekday would be in front of it.
  return isRightToLeftText(name) ? name + RIGHT_TO_LEFT_MARK : name;
}

/** Converts "HH:mm" or "HH:mm:ss" to the 12-hour or 24-hour format that the user has selected. */
export function formatClockTime(time: string): string {
  if (!usesTwelveHourClock()) return time;
  const { unitText, resultValue } = UnitConvertTool._onChange12HoursTimeString(time);
  return StringsWithParams(unitText, { s: resultValue });
}
