import { Strings, StringsWithParams, translateIfKey } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { UnitConvertTool } from '../../platform/UnitConvertTool';
import { usesTwelveHourClock } from '../../platform/userTimeFormat';
import { DateType } from '../period/DateType';

/** What a point or a bar stands for. */
export interface ChartInterval {
  /** Of a day: when it begins, "HH:mm". */
  time?: string;
  /** Of a longer period: the weekday (from Monday), the day of the month or the month; all from 1. */
  index: number;
}

export function formatIntervalLabel(type: DateType, { time, index }: ChartInterval): string {
  if (time) return formatClockTime(time);
  if (type === DateType.dateType_month) return `${index}${Strings('day')}`;
  const dateTool = DateTimeChangeTool.instance;
  if (type === DateType.dateType_year) return translateIfKey(dateTool._onChangeMonths(index));
  return Strings(dateTool._onChangeWeekday(index));
}

/** "HH:mm" or "HH:mm:ss" on the clock that the user has chosen. */
export function formatClockTime(time: string): string {
  if (!usesTwelveHourClock()) return time;
  const { unitText, resultValue } = UnitConvertTool._onChange12HoursTimeString(time);
  return StringsWithParams(unitText, { s: resultValue });
}
