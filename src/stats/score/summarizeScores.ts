import { addDays, type DateInput, formatDate, isSameDay } from '../../platform/dates/calendar';
import type { CurrentVitalityScore } from '../../platform/native/watchData';

/** The cloud's response. All scores are in thousandths of a point. */
export interface PaiStatisticData {
  total?: { totalPai?: number };
  pai?: {
    /** The day as YYYY-MM-DD. */
    logTime: string;
    val: number;
    /** The parts earned at low (`min`), medium and high (`max`) intensity. */
    min: number;
    medium: number;
    max: number;
  }[];
}

/** The vitality score of one day, in points. */
export interface DayScore {
  total: number;
  low: number;
  medium: number;
  high: number;
}

export interface ScoreSummary {
  /** Total score of the seven days. */
  total: number;
  /** The days in time order. */
  days: { date: Date; points: number }[];
  /** Undefined if the cloud's response has no score for today. */
  today?: DayScore;
}

const toPoints = (thousandths = 0) => thousandths / 1000;

/** Returns today's score from the watch's report, or undefined if the report has none or is from an earlier day. */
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

/**
 * Returns the scores of seven days. For today, the watch's score is used if there is one, because the cloud's may be
 * older.
 */
export function summarizeScores(
  { total, pai = [] }: PaiStatisticData = {},
  lastDay: DateInput,
  watchScore: DayScore | undefined,
): ScoreSummary {
  const cloudScoresByDate = new Map(pai.map((day) => [day.logTime.slice(0, 10), day]));
  const days = Array.from({ length: 7 }, (_, index) => {
    const date = addDays(lastDay, index - 6);
    const cloudPoints = toPoints(cloudScoresByDate.get(formatDate(date, 'YYYY-MM-DD'))?.val);
    return { date, points: watchScore && isSameDay(date, Date.now()) ? watchScore.total : cloudPoints };
  });
  const todaysCloudScore = cloudScoresByDate.get(formatDate(Date.now(), 'YYYY-MM-DD'));
  const todayDifference =
    watchScore && isSameDay(lastDay, Date.now()) ? watchScore.total - toPoints(todaysCloudScore?.val) : 0;
  return {
    total: toPoints(total?.totalPai) + todayDifference,
    days,
    today: todaysCloudScore && {
      total: toPoints(todaysCloudScore.val),
      low: toPoints(todaysCloudScore.min),
      medium: toPoints(todaysCloudScore.medium),
      high: toPoints(todaysCloudScore.max),
    },
  };
}
