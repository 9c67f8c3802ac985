import type { SportTypeOrderItem } from './access/VmMotionMonitoringAccess';
import { callCloudAs } from './callCloud';
import { getCurrentSession, type UserSession } from './UserSession';
import { VmWatchFetchAccess } from './VmWatchFetchAccess';

/** Name of the tasks that save the common sports in the cloud. */
export const COMMON_SPORTS_TASK = 'common sports';

/** Requests the user's common sports. The list is empty if the user hasn't selected any. */
export function requestCommonSports<Result>(
  getResult: (sports: SportTypeOrderItem[]) => Result,
): Promise<Result> {
  const session = getCurrentSession();
  const { _onGetSportsListSequence } = new VmWatchFetchAccess();
  return session.taskQueue.read(COMMON_SPORTS_TASK, () =>
    callCloudAs(session, _onGetSportsListSequence, {}, (sports = []) => getResult(sports)),
  );
}

/** Call this in a task with the name `COMMON_SPORTS_TASK`. */
export function uploadCommonSports(session: UserSession, sportTypes: SportTypeOrderItem[]): Promise<unknown> {
  const { _onSetSportsListSequence } = new VmWatchFetchAccess();
  return callCloudAs(session, _onSetSportsListSequence, { sportTypes });
}
