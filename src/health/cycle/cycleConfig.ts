import { moveDays, ONE_DAY_MILLISECONDS, startOfDay } from '../../platform/dates/calendar';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import type { HomeCycleData } from './cycleRecord';
import type { MarkDuration, WatchMark } from './marks';

const NO_DATE = '0';

/** What is shown before the watch has told its cycle settings. */
export const unsetCycle: FemaleCycleConfig = {
  isPredictionOpen: false,
  notifySwitch: false,
  cycleStartSwitch: false,
  cycleStartNotifyBefore: 3,
  ovulationStartSwitch: false,
  ovulationStartNotifyBefore: 3,
  fertileStartSwitch: false,
  fertileStartNotifyBefore: 3,
  period: 5,
  cyclePeriod: 28,
  cycleStartDate: NO_DATE,
  cycleMarkStartDate: NO_DATE,
  cycleMarkEndDate: NO_DATE,
};

/** The watch tells dates in seconds. An answer that makes no sense must not pass for "none": marks would be lost. */
function milliseconds(date: string | undefined): number {
  const time = Number(date || NO_DATE) * 1000;
  if (Number.isNaN(time)) throw new Error('The watch tells a date that is none.');
  return time;
}

/** The day whose midnight it was where the phone told the watch: by now it may be in another time zone. */
const dayOf = (time: number) => startOfDay(time + ONE_DAY_MILLISECONDS / 2);

export const watchDate = (date: Date | undefined) =>
  date ? String(Math.floor(date.getTime() / 1000)) : NO_DATE;

export const wasNeverSetUp = ({ notifySwitch, cycleStartDate }: FemaleCycleConfig) =>
  !notifySwitch && cycleStartDate === NO_DATE;

/** Undefined as long as the user has set none. */
export function startDateOf({ cycleStartDate }: FemaleCycleConfig): Date | undefined {
  const start = milliseconds(cycleStartDate);
  return start ? dayOf(start) : undefined;
}

export function markOf({ cycleMarkStartDate, cycleMarkEndDate }: FemaleCycleConfig): WatchMark {
  const [start, end] = [milliseconds(cycleMarkStartDate), milliseconds(cycleMarkEndDate)];
  return start && end ? { mark: { startDate: dayOf(start), endDate: dayOf(end) } } : {};
}

/** Lengths that no cycle has would leave the calendar without a prediction, and new marks without an end. */
export function withUsualLengths(config: FemaleCycleConfig): FemaleCycleConfig {
  const [period, cyclePeriod] = [Number(config.period), Number(config.cyclePeriod)];
  return {
    ...config,
    period: period >= 2 ? period : unsetCycle.period,
    cyclePeriod: cyclePeriod >= 17 && cyclePeriod <= 60 ? cyclePeriod : unsetCycle.cyclePeriod,
  };
}

export function withLatestMark(config: FemaleCycleConfig, latest: MarkDuration | undefined) {
  const cycleMarkStartDate = watchDate(latest?.startDate);
  return { ...config, cycleMarkStartDate, cycleMarkEndDate: watchDate(latest?.endDate) };
}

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
