import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { type DayNumber, dayToDate } from './days';
import { type DaysByTimestamp, resolveDay } from './daysByTimestamp';
import type { HomeCycleData } from './homeCycleData';
import type { MarkDuration, Marks } from './marks';

const NO_DATE = '0';

/** What is shown before the watch has told its cycle settings. */
export const defaultCycleConfig: FemaleCycleConfig = {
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

/** What the watch holds beside its dates. */
export type CycleSettings = Omit<
  FemaleCycleConfig,
  'cycleStartDate' | 'cycleMarkStartDate' | 'cycleMarkEndDate'
>;

/** What the watch holds, and all periods that were marked. The watch knows the latest of them. */
export interface Cycle {
  config: CycleSettings;
  /** Begins the count as long as nothing is marked. Undefined as long as the user has set none. */
  startDay?: DayNumber;
  marks: Marks;
}

/** The watch tells dates in seconds. An answer that makes no sense must not pass for "none": marks would be lost. */
function watchDateToTimestamp(date: string | undefined): number {
  const timestamp = Number(date || NO_DATE) * 1000;
  if (Number.isNaN(timestamp)) throw new Error('The watch tells a date that is none.');
  return timestamp;
}

export const dayToWatchDate = (day: DayNumber | undefined) =>
  day === undefined ? NO_DATE : String(Math.floor(dayToDate(day).getTime() / 1000));

export const isUnconfigured = ({ notifySwitch, cycleStartDate }: FemaleCycleConfig) =>
  !notifySwitch && cycleStartDate === NO_DATE;

/** The days that a watch tells, and the one mark that it knows, if any. */
export function parseWatchDays(
  config: FemaleCycleConfig,
  daysByTimestamp: DaysByTimestamp = {},
): { startDay?: DayNumber; mark?: MarkDuration } {
  const [startDay, startDate, endDate] = [
    config.cycleStartDate,
    config.cycleMarkStartDate,
    config.cycleMarkEndDate,
  ]
    .map(watchDateToTimestamp)
    .map((timestamp) => (timestamp ? resolveDay(timestamp, daysByTimestamp) : undefined));
  const isMarked = startDate !== undefined && endDate !== undefined;
  return { startDay, mark: isMarked ? { startDate, endDate } : undefined };
}

/** Lengths that no cycle has would leave the calendar without a prediction, and new marks without an end. */
export function replaceInvalidLengths(config: FemaleCycleConfig): FemaleCycleConfig {
  const [period, cyclePeriod] = [Number(config.period), Number(config.cyclePeriod)];
  return {
    ...config,
    period: period >= 2 ? period : defaultCycleConfig.period,
    cyclePeriod: cyclePeriod >= 17 && cyclePeriod <= 60 ? cyclePeriod : defaultCycleConfig.cyclePeriod,
  };
}

/** The cycle as it is sent, by the clock of the time zone in which the phone is now. */
export function createCycleConfig({ config, startDay, marks }: Cycle): FemaleCycleConfig {
  const latestMark = marks.at(-1);
  return {
    ...config,
    cycleStartSwitch: config.notifySwitch,
    ovulationStartSwitch: config.notifySwitch,
    fertileStartSwitch: config.notifySwitch,
    cycleStartDate: dayToWatchDate(startDay),
    cycleMarkStartDate: dayToWatchDate(latestMark?.startDate),
    cycleMarkEndDate: dayToWatchDate(latestMark?.endDate),
  };
}

/** The latest period that was marked, else the one that follows from its first day and the usual length. */
function getLatestPeriod({ config, startDay, marks }: Cycle): MarkDuration | undefined {
  const expectedPeriod = startDay !== undefined && {
    startDate: startDay,
    endDate: startDay + config.period - 1,
  };
  return marks.at(-1) ?? (expectedPeriod || undefined);
}

/** The days that a watch has told, by the seconds that stand for them. */
export function getReportedDays(
  config: FemaleCycleConfig,
  daysByTimestamp: DaysByTimestamp,
): DaysByTimestamp {
  const dates = [config.cycleStartDate, config.cycleMarkStartDate, config.cycleMarkEndDate];
  const timestamps = dates.map(watchDateToTimestamp).filter((timestamp) => timestamp > 0);
  return Object.fromEntries(
    timestamps.map((timestamp) => [String(timestamp / 1000), resolveDay(timestamp, daysByTimestamp)]),
  );
}

/** The days that are sent of a cycle, by the seconds that stand for them. */
export function getSentDays(cycle: Cycle): DaysByTimestamp {
  const { startDate, endDate } = getLatestPeriod(cycle) ?? {};
  const days = [cycle.startDay, startDate, endDate].filter((day) => day !== undefined);
  return Object.fromEntries(days.map((day) => [dayToWatchDate(day), day]));
}

export function _transformFemaleData(cycle: Cycle): HomeCycleData {
  const { startDate, endDate } = getLatestPeriod(cycle) ?? {};
  const formatTimestamp = (day: DayNumber | undefined) =>
    String(day === undefined ? 0 : dayToDate(day).getTime());
  return {
    startTime: formatTimestamp(startDate),
    endTime: formatTimestamp(endDate),
    femalePeriod: cycle.config.period,
    femaleCycle: cycle.config.cyclePeriod,
  };
}
