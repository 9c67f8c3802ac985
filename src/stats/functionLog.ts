import type { StatisticQuery } from '../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../cloud/callCloud';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { SportFunctionType } from '../device/enumerations';
import type { StatisticsPeriod } from './StatisticsModel';

export type PeriodCondition = StatisticQuery['condition'];

interface Log {
  kind: 'heart_rate' | 'resting_heart_rate' | 'blood_oxygen' | 'watch_stress' | 'sleep_data';
  /** The watch whose records count. */
  deviceId: string;
}

const cloud = new VmWatchFetchAccess();

/** What the cloud has worked out of a watch's records of one kind. `take` makes the page's figures of it. */
export function functionStatistics<Data, Figures>(
  { kind, deviceId }: Log,
  { condition, date }: Pick<StatisticsPeriod<PeriodCondition>, 'condition' | 'date'>,
  take: (data: Data | undefined) => Figures,
): Promise<Figures> {
  const functionId = String(Number.parseInt(SportFunctionType[kind], 16));
  return callCloud(
    cloud._onQueryUserHeartRateStaticDatas<Data | undefined>,
    { functionId, condition, date, deviceId },
    take,
  );
}
