import { callCloud } from '../../cloud/callCloud';
import { toNumber } from '../../cloud/toNumber';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { type DateInput, endOfDay, startOfDay } from '../../platform/dates/calendar';
import type { GoalShares, TodayTargetData } from './goals';

export const RequestRangeType = { singleDay: 1, longTime: 2 } as const;
type RequestRangeType = (typeof RequestRangeType)[keyof typeof RequestRangeType];

/** What counts towards the goals: kilocalories, minutes of exercise, times stood. */
export interface Activity {
  calories: number;
  trainingTime: number;
  standCount: number;
}

export interface TodayTargetStatisticData {
  /**
   * Of one day: the totals so far at each time, newest first. Of more: what each day came to, in their order, or
   * nothing in its place.
   */
  count_step?: ((Activity & { logTime: string }) | null)[];
  total?: { totalSteps: number; totalCalories: number; totalTrainingTime: number; totalStandCount: number };
}

export interface DayActivity extends Activity {
  steps: number;
  /** What was added in each hour that the watch told of. */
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

/** What each day of a longer range came to. Nothing where the cloud knows none. */
export const getDailyActivities = (data: TodayTargetStatisticData | undefined): Activity[] | undefined =>
  data?.count_step?.map(toActivity);

/** The newest total of an hour counts, less that of the hour before. */
function getHourlyIncreases(
  records: NonNullable<TodayTargetStatisticData['count_step']>,
): DayActivity['hours'] {
  const existingRecords = records.filter((record) => record !== null).reverse();
  const totals = new Map(
    existingRecords.map((record) => [`${record.logTime.slice(11, 13)}:00`, toActivity(record)]),
  );
  let previousTotal = noActivity;
  return [...totals].map(([time, total]) => {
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

/** A smaller total than before means that the count began anew. */
const getIncrease = (previous: number, current: number) =>
  current >= previous ? current - previous : current;

export function getGoalShares(activity: Activity, goals: TodayTargetData): GoalShares {
  return {
    heat: activity.calories / goals.kcalValue,
    exercise: activity.trainingTime / goals.exerDuration,
    stand: activity.standCount / goals.standTime,
  };
}
