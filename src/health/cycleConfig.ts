import { moveDays } from '../platform/dates/calendar';
import type { FemaleCycleConfig } from '../platform/native/watchLists';
import type { HomeCycleData } from './cycleRecord';

const NO_DATE = '0';

/** The watch tells dates in seconds. */
const milliseconds = (date: string | undefined) => (date && date !== NO_DATE ? Number(date) * 1000 : 0);

export const wasNeverSetUp = ({ notifySwitch, cycleStartDate }: FemaleCycleConfig) =>
  !notifySwitch && cycleStartDate === NO_DATE;

/** The period that the user has marked, else the one that follows from its first day and the usual length. */
export function _transformFemaleData(config: FemaleCycleConfig): HomeCycleData {
  const [markStart, markEnd, start] = [
    milliseconds(config.cycleMarkStartDate),
    milliseconds(config.cycleMarkEndDate),
    milliseconds(config.cycleStartDate),
  ];
  const femalePeriod = Number(config.period);
  const isMarked = markStart && markEnd;
  const startTime = isMarked ? markStart : start;
  const endTime = isMarked ? markEnd : start && moveDays(start, femalePeriod - 1).getTime();
  return {
    startTime: String(startTime),
    endTime: String(endTime),
    femalePeriod,
    femaleCycle: Number(config.cyclePeriod),
  };
}
