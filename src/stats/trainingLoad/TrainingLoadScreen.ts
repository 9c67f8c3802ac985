import type { ScreenNavigation } from '../../app/navigation/types';
import type { DayQuery } from '../../cloud/access/VmMotionMonitoringAccess';
import { callCloud } from '../../cloud/callCloud';
import { toNumber } from '../../cloud/toNumber';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { SevenDayModel, type SevenDayParams } from '../sevenDays/SevenDayModel';
import type { TrainingLoadStatisticData } from './trainingLoad';

declare module '../../app/navigation/types' {
  interface Routes {
    trainingLoadScreen: SevenDayParams;
  }
}

export interface TrainingLoadFigures {
  total: number;
  entries: NonNullable<TrainingLoadStatisticData['motion_mode']>;
}

const cloud = new VmWatchFetchAccess();

export class TrainingLoadScreen extends SevenDayModel<TrainingLoadFigures> {
  constructor(navigation: ScreenNavigation<SevenDayParams>) {
    super(navigation, {});
  }

  protected query(range: DayQuery): Promise<TrainingLoadFigures> {
    return callCloud(cloud._onGetTrainingLoadData<TrainingLoadStatisticData>, range, trainingLoadFigures);
  }
}

function trainingLoadFigures({
  motion_mode: entries,
  total,
}: TrainingLoadStatisticData): TrainingLoadFigures {
  if (!entries) return { total: 0, entries: [] };
  if (!total) throw new Error('There are entries, but no total.');
  return {
    total: toNumber(total.totalTrainingLoad),
    entries: entries.map(({ logTime, trainingLoad }) => ({ logTime, trainingLoad: toNumber(trainingLoad) })),
  };
}
