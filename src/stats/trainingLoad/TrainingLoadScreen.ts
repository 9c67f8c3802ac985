/*
 * Requests the training load of the queried days and reduces the response to a total and a list of
 * entries. SevenDayModel calls for the summary through requestSummary; callCloud gets the request,
 * the query and the function that converts the response.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import type { DayQuery } from '../../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../../cloud/callCloud';
import { toNumber } from '../../cloud/toNumber';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { SevenDayModel, type SevenDayParams } from '../sevenDays/SevenDayModel';
import type { TrainingLoadStatisticData } from './trainingLoadLevels';

declare module '../../app/navigation/types' {
  interface Routes {
    trainingLoadScreen: SevenDayParams;
  }
}

export interface TrainingLoadSummary {
  total: number;
  entries: NonNullable<TrainingLoadStatisticData['motion_mode']>;
}

const cloud = new VmWatchFetchAccess();

export class TrainingLoadScreen extends SevenDayModel<TrainingLoadSummary> {
  constructor(navigation: ScreenNavigation<SevenDayParams>) {
    super(navigation, {});
  }

  protected requestSummary(query: DayQuery): Promise<TrainingLoadSummary> {
    return callCloud(cloud._onGetTrainingLoadData<TrainingLoadStatisticData>, query, summarizeTrainingLoad);
  }
}

/**
 * Passes logTime on as it came, since the chart formats it, but converts the loads to numbers.
 */
function summarizeTrainingLoad({
  motion_mode: entries,
  total,
}: TrainingLoadStatisticData): TrainingLoadSummary {
  // Missing entries count as a period without workouts, even if there is a total. An empty list
  // goes on to the next check and needs a total.
  if (!entries) return { total: 0, entries: [] };
  if (!total) throw new Error('The response has entries, but no total.');
  return {
    total: toNumber(total.totalTrainingLoad),
    entries: entries.map(({ logTime, trainingLoad }) => ({ logTime, trainingLoad: toNumber(trainingLoad) })),
  };
}
