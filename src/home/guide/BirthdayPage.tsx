import { DateWheel } from '../../app/widgets/DateWheel';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { startOfDay, toDate } from '../../platform/dates/calendar';
import type { GuidePageProps } from './guidePage';

const earliest = new Date(1923, 0, 1);

export function BirthdayPage({ info, model }: GuidePageProps) {
  return (
    <DateWheel
      start={startOfDay(info.birthDateData)}
      earliest={earliest}
      latest={toDate(DateTimeChangeTool.instance._onGetLastDayDate())}
      onChange={(birthDateData) => model.select({ birthDateData })}
    />
  );
}
