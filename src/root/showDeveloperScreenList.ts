import { CommonActions, type NavigationAction } from '@react-navigation/native';
import { callCloud } from '../cloud/callCloud';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { ConnectDevicePresence } from '../device/ConnectDevicePresence';
import { SportTypeKey } from '../device/sportTypes';
import { phone } from '../platform/phone';
import { appendPage, type MotionRecordingMonth } from '../records/workoutRecords';
import { getSampleParams } from './getSampleParams';
import { mainRoutes } from './mainRoutes';

/** Details are there only for workouts that the cloud has. */
async function requestLatestWorkout(deviceId: string) {
  const { _onQueryUserMotionRecordingDataList } = new VmWatchFetchAccess();
  const query = { sportType: SportTypeKey.all, pageNum: 1, pageSize: 1, deviceId };
  const response = await callCloud(_onQueryUserMotionRecordingDataList<MotionRecordingMonth>, query);
  const workout = appendPage([], response?.list ?? [], SportTypeKey.all)[0]?.data[0];
  return workout && { sportType: workout.sportType, exerciseHistoryData: [workout] };
}

/** Lets a developer who is signed in open any screen from beside the phone. */
export function showDeveloperScreenList(dispatch: (action: NavigationAction) => void): void {
  const names = mainRoutes.map(({ name }) => name).sort();
  phone.showScreenList?.(names, async (name) => {
    const { currentMac: mac, pid, loginInfo } = ConnectDevicePresence.getInstance();
    if (!loginInfo) return;
    const params = getSampleParams(name, { mac, pid, loginInfo });
    const workout =
      'exerciseHistoryData' in params && (await requestLatestWorkout(mac).catch(() => undefined));
    dispatch(CommonActions.navigate(name, { ...params, ...workout }));
  });
}
