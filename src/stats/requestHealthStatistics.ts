import type { StatisticQuery } from '../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../cloud/callCloud';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { SportFunctionType } from '../device/enumerations';
import type { StatisticsPeriod } from './StatisticsModel';

export type PeriodCondition = StatisticQuery['condition'];

interface HealthRecords {
  recordType: 'heart_rate' | 'resting_heart_rate' | 'blood_oxygen' | 'watch_stress' | 'sleep_data';
  /** The watch whose records count. */
  deviceId: string;
}

const cloud = new VmWatchFetchAccess();

/** What the cloud has worked out of a watch's records of one kind. `take` makes the page's figures of it. */
export function requestHealthStatistics<Data, Summary>(
  { recordType, deviceId }: HealthRecords,
  { condition, date }: Pick<StatisticsPeriod<PeriodCondition>, 'condition' | 'date'>,
  toSummary: (data: Data | undefined) => Summary,
): Promise<Summary> {
  const functionId = String(Number.parseInt(SportFunctionType[recordType], 16));
  return callCloud(
    cloud._onQueryUserHeartRateStaticDatas<Data | undefined>,
    { functionId, condition, date, deviceId },
    toSummary,
  );
}
