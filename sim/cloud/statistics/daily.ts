import type { LocalTime } from '../localTime';
import type { StoredRecord } from '../store/records';
import { type DayTotals, readScore, readTotals, readWorkout } from './decode';
import { type Period, sortInto, sumOf } from './period';

/** The last record of each watch: totals and scores only grow in the course of a day. */
function lastOfEachWatch(records: readonly StoredRecord[]): StoredRecord[] {
  return [...new Map(records.map((record) => [record.deviceId, record])).values()];
}

function add(totals: readonly DayTotals[]): DayTotals {
  return {
    steps: sumOf(totals, ({ steps }) => steps),
    calories: sumOf(totals, ({ calories }) => calories),
    trainingTime: sumOf(totals, ({ trainingTime }) => trainingTime),
    standCount: sumOf(totals, ({ standCount }) => standCount),
  };
}

const byDay = (records: readonly StoredRecord[], { parts }: Period) =>
  sortInto(parts, records, ({ time }) => time);

/** The running totals of one day, newest first, or what each day of a longer range came to. */
export function activityStatistics(
  records: readonly StoredRecord[],
  period: Period,
  localTime: LocalTime,
  isOneDay: boolean,
) {
  if (records.length === 0) return {};
  const days = byDay(records, period).map(({ part, items }) => ({
    logTime: localTime.text(part.from),
    ...add(lastOfEachWatch(items).map(({ data }) => readTotals(data))),
  }));
  const total = add(days);
  return {
    count_step: isOneDay
      ? records.map(({ time, data }) => ({ logTime: localTime.text(time), ...readTotals(data) })).reverse()
      : days,
    total: {
      totalSteps: total.steps,
      totalCalories: total.calories,
      totalTrainingTime: total.trainingTime,
      totalStandCount: total.standCount,
    },
  };
}

export function scoreStatistics(records: readonly StoredRecord[], period: Period) {
  const pai = byDay(records, period).map(({ part, items }) => {
    const scores = lastOfEachWatch(items).map(({ data }) => readScore(data));
    return {
      logTime: part.date,
      val: sumOf(scores, ({ total }) => total),
      min: sumOf(scores, ({ low }) => low),
      medium: sumOf(scores, ({ medium }) => medium),
      max: sumOf(scores, ({ high }) => high),
      minTime: sumOf(scores, ({ lowTime }) => lowTime),
      mediumTime: sumOf(scores, ({ mediumTime }) => mediumTime),
      maxTime: sumOf(scores, ({ highTime }) => highTime),
    };
  });
  return { pai, total: { totalPai: sumOf(pai, ({ val }) => val) } };
}

/** The load of every day, once there was a workout at all. */
export function loadStatistics(workouts: readonly StoredRecord[], period: Period) {
  if (workouts.length === 0) return { motion_mode: [], total: { totalTrainingLoad: 0 } };
  const days = byDay(workouts, period).map(({ part, items }) => ({
    logTime: part.from,
    trainingLoad: sumOf(items, ({ data }) => readWorkout(data).trainingLoad),
  }));
  return { motion_mode: days, total: { totalTrainingLoad: sumOf(days, ({ trainingLoad }) => trainingLoad) } };
}
