import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import type { HomeCycleData } from './cycleRecord';
import { type Day, dayToDate } from './days';
import { type ExchangedDays, exchangedDay } from './exchangedDays';
import type { MarkDuration, Marks } from './marks';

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

/** What the watch holds beside its dates. */
export type CycleSettings = Omit<
  FemaleCycleConfig,
  'cycleStartDate' | 'cycleMarkStartDate' | 'cycleMarkEndDate'
>;

/** What the watch holds, and all periods that were marked. The watch knows the latest of them. */
export interface Cycle {
  config: CycleSettings;
  /** Begins the count as long as nothing is marked. Undefined as long as the user has set none. */
  startDay?: Day;
  marks: Marks;
}

/** The watch tells dates in seconds. An answer that makes no sense must not pass for "none": marks would be lost. */
function milliseconds(date: string | undefined): number {
  const time = Number(date || NO_DATE) * 1000;
  if (Number.isNaN(time)) throw new Error('The watch tells a date that is none.');
  return time;
}

export const watchDate = (day: Day | undefined) =>
  day === undefined ? NO_DATE : String(Math.floor(dayToDate(day).getTime() / 1000));

export const wasNeverSetUp = ({ notifySwitch, cycleStartDate }: FemaleCycleConfig) =>
  !notifySwitch && cycleStartDate === NO_DATE;

/** The days that a watch tells, and the one mark that it knows, if any. */
export function datesOf(
  config: FemaleCycleConfig,
  known: ExchangedDays = {},
): { startDay?: Day; mark?: MarkDuration } {
  const [startDay, startDate, endDate] = [
    config.cycleStartDate,
    config.cycleMarkStartDate,
    config.cycleMarkEndDate,
  ]
    .map(milliseconds)
    .map((time) => (time ? exchangedDay(time, known) : undefined));
  const isMarked = startDate !== undefined && endDate !== undefined;
  return { startDay, mark: isMarked ? { startDate, endDate } : undefined };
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

/** The cycle as it is sent, by the clock of the time zone in which the phone is now. */
export function configOf({ config, startDay, marks }: Cycle): FemaleCycleConfig {
  const latest = marks.at(-1);
  return {
    ...config,
    cycleStartSwitch: config.notifySwitch,
    ovulationStartSwitch: config.notifySwitch,
    fertileStartSwitch: config.notifySwitch,
    cycleStartDate: watchDate(startDay),
    cycleMarkStartDate: watchDate(latest?.startDate),
    cycleMarkEndDate: watchDate(latest?.endDate),
  };
}

/** The latest period that was marked, else the one that follows from its first day and the usual length. */
function latestPeriod({ config, startDay, marks }: Cycle): MarkDuration | undefined {
  const usual = startDay !== undefined && { startDate: startDay, endDate: startDay + config.period - 1 };
  return marks.at(-1) ?? (usual || undefined);
}

/** The days that a watch has told, by the seconds that stand for them. */
export function toldDays(config: FemaleCycleConfig, known: ExchangedDays): ExchangedDays {
  const dates = [config.cycleStartDate, config.cycleMarkStartDate, config.cycleMarkEndDate];
  const times = dates.map(milliseconds).filter((time) => time > 0);
  return Object.fromEntries(times.map((time) => [String(time / 1000), exchangedDay(time, known)]));
}

/** The days that are sent of a cycle, by the seconds that stand for them. */
export function sentDays(cycle: Cycle): ExchangedDays {
  const { startDate, endDate } = latestPeriod(cycle) ?? {};
  const days = [cycle.startDay, startDate, endDate].filter((day) => day !== undefined);
  return Object.fromEntries(days.map((day) => [watchDate(day), day]));
}

export function _transformFemaleData(cycle: Cycle): HomeCycleData {
  const { startDate, endDate } = latestPeriod(cycle) ?? {};
  const time = (day: Day | undefined) => String(day === undefined ? 0 : dayToDate(day).getTime());
  return {
    startTime: time(startDate),
    endTime: time(endDate),
    femalePeriod: cycle.config.period,
    femaleCycle: cycle.config.cyclePeriod,
  };
}
