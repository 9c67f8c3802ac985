import { CommonActions, type NavigationAction } from '@react-navigation/native';
import { ConnectDevicePresence } from '../device/ConnectDevicePresence';
import { WatchSettings } from '../device/enumerations';
import { DataCache } from '../platform/DataCache';
import { phone } from '../platform/phone';
import { mainRoutes } from './mainRoutes';

/** What some screens can't do without. */
const ownParams: Readonly<Record<string, object>> = {
  callRemindScreen: { type: WatchSettings.incall_remind, toggle: true },
  brightScreen: { type: WatchSettings.bright_screen, toggle: true },
  workoutDetectScreen: { type: WatchSettings.workout_detect, toggle: true },
  sedentaryScreen: { type: WatchSettings.water_remind, toggle: true },
};

/** Lets a developer open any screen from beside the phone, with the params that most of them take. */
export function offerScreens(dispatch: (action: NavigationAction) => void): void {
  const names = mainRoutes.map(({ name }) => name).sort();
  phone.offerScreens?.(names, (name) => {
    const { currentMac: mac, pid, loginInfo } = ConnectDevicePresence.getInstance();
    const userId = String(loginInfo?.userVO.userId ?? '');
    const { clientId } = DataCache.getInstance().autoLoginCache;
    dispatch(
      CommonActions.navigate(name, {
        mac,
        pid,
        userId,
        loginInfo,
        clientId,
        title: name,
        ...ownParams[name],
      }),
    );
  });
}
