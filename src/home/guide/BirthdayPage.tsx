/*
 * Lets the user pick a birth date between a fixed earliest day and the last day that
 * DateTimeChangeTool gives, and writes each change into the guide's shared model.
 */
import { DateWheel } from '../../app/widgets/DateWheel';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { startOfDay, toDate } from '../../platform/dates/calendar';
import type { GuidePageProps } from './guidePageProps';

/**
 * Months count from 0, so this is 1 January 1923 in local time.
 */
const earliestBirthday = new Date(1923, 0, 1);

export function BirthdayPage({ values, model }: GuidePageProps) {
  return (
    <DateWheel
      initialDate={startOfDay(values.birthDateData)}
      minDate={earliestBirthday}
      maxDate={toDate(DateTimeChangeTool.instance._onGetLastDayDate())}
      onChange={(birthDateData) => model.updateValues({ birthDateData })}
    />
  );
}
