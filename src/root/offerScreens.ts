/*
 * Gives the page around the phone a sorted list of route names and a callback that navigates to
 * the chosen one. The callback reads the watch and the login when a name is chosen, so it also
 * works for a session that began after the registration.
 */
import { CommonActions, type NavigationAction } from '@react-navigation/native';
import { callCloud } from '../cloud/callCloud';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../device/ConnectDevicePresence';
import { SportTypeKey } from '../device/sportTypes';
import { phone } from '../platform/phone';
import { type MotionRecordingMonth, withPage } from '../records/workoutRecords';
import { mainRoutes } from './mainRoutes';
import { sampleParams } from './sampleParams';

/** Details are there only for workouts that the cloud has. */
async function newestWorkout(deviceId: string) {
  const { _onQueryUserMotionRecordingDataList } = new VmWatchFetchAccess();
  const query = { sportType: SportTypeKey.all, pageNum: 1, pageSize: 1, deviceId };
  const page = await callCloud(_onQueryUserMotionRecordingDataList<MotionRecordingMonth>, query);
  // Without a page or a workout this ends as undefined, and so does the function.
  const workout = withPage([], page?.list ?? [], SportTypeKey.all)[0]?.data[0];
  return workout && { sportType: workout.sportType, exerciseHistoryData: [workout] };
}

/** Lets a developer who is signed in open any screen from beside the phone. */
export function offerScreens(dispatch: (action: NavigationAction) => void): void {
  const names = mainRoutes.map(({ name }) => name).sort();
  phone.showScreenList?.(names, async (name) => {
    const { currentMac: mac, pid, loginInfo } = ConnectDevicePresence.getInstance();
    if (!loginInfo) return;
    const params = sampleParams(name, { mac, pid, loginInfo });
    // This can be false or undefined, also after a failed request. Spreading either adds nothing,
    // so the sample params remain.
    const workout = 'exerciseHistoryData' in params && (await newestWorkout(mac).catch(() => undefined));
    dispatch(CommonActions.navigate(name, { ...params, ...workout }));
  });
}
