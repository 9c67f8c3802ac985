import { callCloud } from '../../cloud/callCloud';
import { toNumber } from '../../cloud/toNumber';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { type DateInput, endOfDay, startOfDay } from '../../platform/dates/calendar';
import type { GoalProgress, TodayTargetData } from './goals';

/** The cloud's codes for the type of range that is requested. */
export const RequestRangeType = { singleDay: 1, longTime: 2 } as const;
type RequestRangeType = (typeof RequestRangeType)[keyof typeof RequestRangeType];

/** The values that have daily goals: calories in kcal, minutes of exercise, and how often the user stood up. */
export interface Activity {
  calories: number;
  trainingTime: number;
  standCount: number;
}

/** The cloud's response. */
export interface TodayTargetStatisticData {
  /**
   * For a single day: the totals at several times, newest first. For a longer range: the total of each day in time
   * order, or null for a day without data.
   */
  count_step?: ((Activity & { logTime: string }) | null)[];
  total?: { totalSteps: number; totalCalories: number; totalTrainingTime: number; totalStandCount: number };
}

export interface DayActivity extends Activity {
  steps: number;
  /** Activity in each hour that has data. */
  hours: ({ time: string } & Activity)[];
}

const noActivity: Activity = { calories: 0, trainingTime: 0, standCount: 0 };

const cloud = new VmWatchFetchAccess();

export function requestActivity<Result>(
  deviceId: string,
  range: { from: DateInput; to: DateInput; type: RequestRangeType },
  toResult: (data: TodayTargetStatisticData | undefined) => Result,
): Promise<Result> {
  const startTime = String(startOfDay(range.from).getTime());
  const endTime = String(endOfDay(range.to).getTime());
  return callCloud(
    cloud._onGetTodayTargetStatisticData<TodayTargetStatisticData | undefined>,
    { deviceId, startTime, endTime, statisticType: range.type },
    toResult,
  );
}

export function toDayActivity({
  count_step: records = [],
  total,
}: TodayTargetStatisticData = {}): DayActivity {
  return {
    steps: total?.totalSteps ?? 0,
    calories: total?.totalCalories ?? 0,
    trainingTime: total?.totalTrainingTime ?? 0,
    standCount: total?.totalStandCount ?? 0,
    hours: getHourlyIncreases(records),
  };
}

const toActivity = (record: Partial<Activity> | null): Activity => ({
  calories: toNumber(record?.calories),
  trainingTime: toNumber(record?.trainingTime),
  standCount: toNumber(record?.standCount),
});

/**
 * Returns the totals of each day in a longer range. Days without data have zeros. Returns undefined if the cloud sent
 * no list.
 */
export const getDailyActivities = (data: TodayTargetStatisticData | undefined): Activity[] | undefined =>
  data?.count_step?.map(toActivity);

/** Returns the increase in each hour: the last total of the hour minus the last total before it. */
function getHourlyIncreases(
  records: NonNullable<TodayTargetStatisticData['count_step']>,
): DayActivity['hours'] {
  const existingRecords = records.filter((record) => record !== null).reverse();
  const totalsByHour = new Map(
    existingRecords.map((record) => [`${record.logTime.slice(11, 13)}:00`, toActivity(record)]),
  );
  let previousTotal = noActivity;
  return [...totalsByHour].map(([time, total]) => {
    const increase = {
      time,
      calories: getIncrease(previousTotal.calories, total.calories),
      trainingTime: getIncrease(previousTotal.trainingTime, total.trainingTime),
      standCount: getIncrease(previousTotal.standCount, total.standCount),
    };
    previousTotal = total;
    return increase;
  });
}

/** Returns the difference between two totals. If the current total is smaller, the counter was reset. */
const getIncrease = (previous: number, current: number) =>
  current >= previous ? current - previous : current;

/** Returns which share of each goal was reached. */
export function getGoalProgress(activity: Activity, goals: TodayTargetData): GoalProgress {
  return {
    heat: activity.calories / goals.kcalValue,
    exercise: activity.trainingTime / goals.exerDuration,
    stand: activity.standCount / goals.standTime,
  };
}
