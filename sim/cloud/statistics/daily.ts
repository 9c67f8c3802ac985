/*
 * Turns stored watch records into activity totals, vitality scores and training loads per day.
 * Each calculation groups the records by the parts of the period, decodes them and adds up the
 * results, first within a day and then over all days. Activity and scores use just the last record
 * of each watch per day, whereas training loads add up every workout. The records must be sorted
 * by time, oldest first.
 */
import type { LocalTimeConverter } from '../localTime';
import type { StoredRecord } from '../store/records';
import { type DayTotals, decodeDayTotals, decodeVitalityScore, decodeWorkout } from './decodeRecords';
import { groupByPart, type Period, sumBy } from './period';

/** Returns the latest record of each watch. It's enough for a day, because totals and scores only increase. */
function getLatestRecordPerWatch(records: readonly StoredRecord[]): StoredRecord[] {
  // A later entry replaces an earlier one with the same key, so the last record of each watch
  // remains. With 1000 and then 8000 steps from one watch, only the 8000 are kept. Unsorted
  // records would give a wrong total.
  return [...new Map(records.map((record) => [record.deviceId, record])).values()];
}

function sumTotals(totals: readonly DayTotals[]): DayTotals {
  return {
    steps: sumBy(totals, ({ steps }) => steps),
    calories: sumBy(totals, ({ calories }) => calories),
    trainingTime: sumBy(totals, ({ trainingTime }) => trainingTime),
    standCount: sumBy(totals, ({ standCount }) => standCount),
  };
}

const groupByDay = (records: readonly StoredRecord[], { parts }: Period) =>
  groupByPart(parts, records, ({ time }) => time);

/** Returns the running totals of one day, newest first, or the totals of each day in a longer period. */
export function calculateActivity(
  records: readonly StoredRecord[],
  period: Period,
  timeConverter: LocalTimeConverter,
  isOneDay: boolean,
) {
  // A period without records gives an empty object instead of zeros.
  if (records.length === 0) return {};
  // Records of different watches are added together, but those of one watch aren't, as each
  // already includes the earlier ones of that day.
  const days = groupByDay(records, period).map(({ part, items }) => ({
    logTime: timeConverter.format(part.from),
    ...sumTotals(getLatestRecordPerWatch(items).map(({ data }) => decodeDayTotals(data))),
  }));
  // The daily totals also serve as the input for the overall total, so a single day's total
  // doesn't add up its running records.
  const total = sumTotals(days);
  return {
    count_step: isOneDay
      ? records
          .map(({ time, data }) => ({ logTime: timeConverter.format(time), ...decodeDayTotals(data) }))
          .reverse()
      : days,
    total: {
      totalSteps: total.steps,
      totalCalories: total.calories,
      totalTrainingTime: total.trainingTime,
      totalStandCount: total.standCount,
    },
  };
}

export function calculateVitalityScores(records: readonly StoredRecord[], period: Period) {
  const pai = groupByDay(records, period).map(({ part, items }) => {
    const scores = getLatestRecordPerWatch(items).map(({ data }) => decodeVitalityScore(data));
    return {
      logTime: part.date,
      val: sumBy(scores, ({ total }) => total),
      min: sumBy(scores, ({ low }) => low),
      medium: sumBy(scores, ({ medium }) => medium),
      max: sumBy(scores, ({ high }) => high),
      minTime: sumBy(scores, ({ lowTime }) => lowTime),
      mediumTime: sumBy(scores, ({ mediumTime }) => mediumTime),
      maxTime: sumBy(scores, ({ highTime }) => highTime),
    };
  });
  // There is no special case for an empty period: the sums are then simply 0.
  return { pai, total: { totalPai: sumBy(pai, ({ val }) => val) } };
}

/** Returns the training load of each day, or an empty list if there was no workout in the period. */
export function calculateTrainingLoad(workouts: readonly StoredRecord[], period: Period) {
  if (workouts.length === 0) return { motion_mode: [], total: { totalTrainingLoad: 0 } };
  // Every workout has a load of its own, so all of them count, even several from one watch. Loads
  // of 35 and 5 give a total of 40.
  const days = groupByDay(workouts, period).map(({ part, items }) => ({
    logTime: part.from,
    trainingLoad: sumBy(items, ({ data }) => decodeWorkout(data).trainingLoad),
  }));
  return { motion_mode: days, total: { totalTrainingLoad: sumBy(days, ({ trainingLoad }) => trainingLoad) } };
}
