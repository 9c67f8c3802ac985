import { CommonActions, type NavigationAction } from '@react-navigation/native';
import { ConnectDevicePresence } from '../device/ConnectDevicePresence';
import { phone } from '../platform/phone';
import { mainRoutes } from './mainRoutes';
import { sampleParams } from './sampleParams';

/** Lets a developer who is signed in open any screen from beside the phone. */
export function offerScreens(dispatch: (action: NavigationAction) => void): void {
  const names = mainRoutes.map(({ name }) => name).sort();
  phone.offerScreens?.(names, (name) => {
    const { currentMac: mac, pid, loginInfo } = ConnectDevicePresence.getInstance();
    if (loginInfo) dispatch(CommonActions.navigate(name, sampleParams(name, { mac, pid, loginInfo })));
  });
}
