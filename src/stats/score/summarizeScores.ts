import { addDays, formatDate, isSameDay } from '../../platform/dates/calendar';
import type { CurrentVitalityScore } from '../../platform/native/watchData';

/** What the cloud sends; all values in thousandths of a point. */
export interface PaiStatisticData {
  total?: { totalPai?: number };
  pai?: {
    /** YYYY-MM-DD. */
    logTime: string;
    val: number;
    /** Of low, of medium and of high intensity. */
    min: number;
    medium: number;
    max: number;
  }[];
}

/** The points of a day. */
export interface DayScore {
  total: number;
  low: number;
  medium: number;
  high: number;
}

export interface ScoreSummary {
  /** Of the seven days. */
  total: number;
  /** From the first to the last. */
  days: { date: Date; points: number }[];
  /** Missing where the cloud tells of other days only. */
  today?: DayScore;
}

const toPoints = (thousandths = 0) => thousandths / 1000;

/** Today's score as the watch has it. Nothing when the watch has told none, or only that of an earlier day. */
export function parseWatchScore(score: CurrentVitalityScore = {}): DayScore | undefined {
  const { currentValue, timeStamp, lowValue, mediumValue, highValue } = score;
  if (currentValue === undefined) return undefined;
  if (timeStamp !== undefined && !isSameDay(timeStamp * 1000, Date.now())) return undefined;
  return {
    total: toPoints(currentValue),
    low: toPoints(lowValue),
    medium: toPoints(mediumValue),
    high: toPoints(highValue),
  };
}

/** The scores of seven days. Today's comes from the watch, where that has told one: the cloud lags behind. */
export function summarizeScores(
  { total, pai = [] }: PaiStatisticData = {},
  lastDay: Date,
  watchScore: DayScore | undefined,
): ScoreSummary {
  const cloudScores = new Map(pai.map((day) => [day.logTime.slice(0, 10), day]));
  const days = Array.from({ length: 7 }, (_, index) => {
    const date = addDays(lastDay, index - 6);
    const cloudPoints = toPoints(cloudScores.get(formatDate(date, 'YYYY-MM-DD'))?.val);
    return { date, points: watchScore && isSameDay(date, Date.now()) ? watchScore.total : cloudPoints };
  });
  const todayInCloud = cloudScores.get(formatDate(Date.now(), 'YYYY-MM-DD'));
  const todayDifference =
    watchScore && isSameDay(lastDay, Date.now()) ? watchScore.total - toPoints(todayInCloud?.val) : 0;
  return {
    total: toPoints(total?.totalPai) + todayDifference,
    days,
    today: todayInCloud && {
      total: toPoints(todayInCloud.val),
      low: toPoints(todayInCloud.min),
      medium: toPoints(todayInCloud.medium),
      high: toPoints(todayInCloud.max),
    },
  };
}
