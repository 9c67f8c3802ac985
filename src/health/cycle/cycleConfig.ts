import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import type { CycleMarks, MarkDuration } from './cycleMarks';
import { type EpochDay, epochDayToDate, timestampToEpochDay } from './epochDays';
import type { HomeCycleData } from './homeCycleData';

const NO_DATE = '0';

/** The settings that are shown until the watch has sent its own. */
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

/** The watch's settings without its dates. */
export type CycleSettings = Omit<
  FemaleCycleConfig,
  'cycleStartDate' | 'cycleMarkStartDate' | 'cycleMarkEndDate'
>;

/** The watch's settings and all marked periods. The watch itself stores only the latest period. */
export interface Cycle {
  config: CycleSettings;
  /**
   * First day of a period, from which the prediction starts if nothing is marked. Undefined if the user has set none.
   */
  startDay?: EpochDay;
  marks: CycleMarks;
}

/**
 * Converts a date from the watch (in seconds) to milliseconds. Throws if it is invalid: if it counted as "none", marks
 * would be lost.
 */
function watchDateToTimestamp(date: string | undefined): number {
  const timestamp = Number(date || NO_DATE) * 1000;
  if (Number.isNaN(timestamp)) throw new Error('The watch has sent an invalid date.');
  return timestamp;
}

/** Converts a day to the watch's format: seconds as a string, or "0" for none. */
export const dayToWatchDate = (day: EpochDay | undefined) =>
  day === undefined ? NO_DATE : String(Math.floor(epochDayToDate(day).getTime() / 1000));

/** Whether the cycle has never been set up on the watch. */
export const isUnconfigured = ({ notifySwitch, cycleStartDate }: FemaleCycleConfig) =>
  !notifySwitch && cycleStartDate === NO_DATE;

/** Returns the days from the watch's settings, and its marked period if it has one. */
export function parseWatchDays(config: FemaleCycleConfig): { startDay?: EpochDay; mark?: MarkDuration } {
  const [startDay, startDate, endDate] = [
    config.cycleStartDate,
    config.cycleMarkStartDate,
    config.cycleMarkEndDate,
  ]
    .map(watchDateToTimestamp)
    .map((timestamp) => (timestamp ? timestampToEpochDay(timestamp) : undefined));
  const isMarked = startDate !== undefined && endDate !== undefined;
  return { startDay, mark: isMarked ? { startDate, endDate } : undefined };
}

/** Replaces invalid lengths by the defaults. Otherwise the calendar would have no prediction, and new marks no end. */
export function replaceInvalidLengths(config: FemaleCycleConfig): FemaleCycleConfig {
  const [period, cyclePeriod] = [Number(config.period), Number(config.cyclePeriod)];
  return {
    ...config,
    period: period >= 2 ? period : defaultCycleConfig.period,
    cyclePeriod: cyclePeriod >= 17 && cyclePeriod <= 60 ? cyclePeriod : defaultCycleConfig.cyclePeriod,
  };
}

/** Converts the cycle to the watch's format. Its dates are in the phone's current time zone. */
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

/** Returns the latest marked period, or else the one that follows from its first day and the usual length. */
function getLatestPeriod({ config, startDay, marks }: Cycle): MarkDuration | undefined {
  const expectedPeriod = startDay !== undefined && {
    startDate: startDay,
    endDate: startDay + config.period - 1,
  };
  return marks.at(-1) ?? (expectedPeriod || undefined);
}

/** Converts the cycle to the format of the cloud, which the home tab uses, too. */
export function _transformFemaleData(cycle: Cycle): HomeCycleData {
  const { startDate, endDate } = getLatestPeriod(cycle) ?? {};
  const formatTimestamp = (day: EpochDay | undefined) =>
    String(day === undefined ? 0 : epochDayToDate(day).getTime());
  return {
    startTime: formatTimestamp(startDate),
    endTime: formatTimestamp(endDate),
    femalePeriod: cycle.config.period,
    femaleCycle: cycle.config.cyclePeriod,
  };
}
