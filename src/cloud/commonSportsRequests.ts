import type { SportTypeOrderItem } from './access/VmMotionMonitoringAccess';
import { callCloudAs } from './callCloud';
import { getCurrentSession, type UserSession } from './UserSession';
import { VmWatchFetchAccess } from './VmWatchFetchAccess';

const TASK_NAME = 'common sports';

/** Requests the user's common sports. The list is empty if the user hasn't selected any. */
export function requestCommonSports<Result>(
  getResult: (sports: SportTypeOrderItem[]) => Result,
): Promise<Result> {
  const session = getCurrentSession();
  const { _onGetSportsListSequence } = new VmWatchFetchAccess();
  return session.taskQueue.read(TASK_NAME, () =>
    callCloudAs(session, _onGetSportsListSequence, {}, (sports = []) => getResult(sports)),
  );
}

export function uploadCommonSports(session: UserSession, sportTypes: SportTypeOrderItem[]): Promise<unknown> {
  const { _onSetSportsListSequence } = new VmWatchFetchAccess();
  return session.taskQueue.run(TASK_NAME, () =>
    callCloudAs(session, _onSetSportsListSequence, { sportTypes }),
  );
}
