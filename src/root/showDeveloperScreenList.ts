import { CommonActions, type NavigationAction, StackActions } from '@react-navigation/native';
import { callCloud } from '../cloud/callCloud';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../device/ConnectDevicePresence';
import { SportTypeKey } from '../device/sportTypes';
import { phone } from '../platform/phone';
import { appendPage, type MotionRecordingMonth } from '../workoutHistory/workoutRecords';
import { getSampleParams } from './getSampleParams';
import { mainRoutes } from './mainRoutes';

/** Returns params for the workout details. They need a workout that is in the cloud. */
async function requestLatestWorkoutParams(deviceId: string) {
  const { _onQueryUserMotionRecordingDataList } = new VmWatchFetchAccess();
  const query = { sportType: SportTypeKey.all, pageNum: 1, pageSize: 1, deviceId };
  const response = await callCloud(_onQueryUserMotionRecordingDataList<MotionRecordingMonth>, query);
  const workout = appendPage([], response?.list ?? [])[0]?.data[0];
  return workout && { sportType: workout.sportType, exerciseHistoryData: [workout] };
}

/** Shows a list of all screens next to the simulated phone. A developer who is logged in can open any of them. */
export function showDeveloperScreenList(dispatch: (action: NavigationAction) => void): void {
  const routeNames = mainRoutes.map(({ name }) => name).sort();
  phone.showScreenList?.(routeNames, async (name) => {
    const { currentMac: mac, pid, loginInfo } = ConnectDevicePresence.getInstance();
    if (!loginInfo) return;
    const params = getSampleParams(name, { mac, pid, loginInfo });
    const workoutParams =
      'exerciseHistoryData' in params && (await requestLatestWorkoutParams(mac).catch(() => undefined));
    // Close the open screens. Otherwise, the same screen would stay open and only get new params.
    dispatch(StackActions.popToTop());
    dispatch(CommonActions.navigate(name, { ...params, ...workoutParams }));
  });
}
