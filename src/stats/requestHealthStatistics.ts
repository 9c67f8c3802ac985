import type { StatisticQuery } from '../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../cloud/callCloud';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { SportFunctionType } from '../device/enumerations';
import type { StatisticsPeriod } from './StatisticsModel';

export type PeriodCondition = StatisticQuery['condition'];

interface HealthRecordQuery {
  recordType: 'heart_rate' | 'resting_heart_rate' | 'blood_oxygen' | 'watch_stress' | 'sleep_data';
  /** MAC address of the watch whose records are used. */
  deviceId: string;
}

const cloud = new VmWatchFetchAccess();

/**
 * Requests the statistics that the cloud calculates from one type of health records. `toSummary` converts the response
 * for the screen.
 */
export function requestHealthStatistics<Data, Summary>(
  { recordType, deviceId }: HealthRecordQuery,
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
