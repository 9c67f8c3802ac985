import { Strings, StringsWithParams, translateIfKey } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { usesTwelveHourClock } from '../../platform/userTimeFormat';
import { DateType } from '../period/DateType';

/** What a point or a bar stands for. */
export interface ChartPart {
  /** Of a day: when it begins, "HH:mm". */
  time?: string;
  /** Of a longer period: the weekday (from Monday), the day of the month or the month; all from 1. */
  index: number;
}

export function partLabel(type: DateType, { time, index }: ChartPart): string {
  if (time) return timeLabel(time);
  if (type === DateType.dateType_month) return `${index}${Strings('day')}`;
  const dates = DateTimeChangeTool.instance;
  if (type === DateType.dateType_year) return translateIfKey(dates._onChangeMonths(index));
  return Strings(dates._onChangeWeekday(index));
}

/** "HH:mm" or "HH:mm:ss" on the clock that the user has chosen. */
export function timeLabel(time: string): string {
  if (!usesTwelveHourClock()) return time;
  const { unitText, resultValue } = UnitConvertTool._onChange12HoursTimeString(time);
  return StringsWithParams(unitText, { s: resultValue });
}
