import type { LoginInfo } from '../../cloud/loginInfo';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { Iot } from '../../platform/native/Iot';
import { BindOwner, watchAccount } from '../presence/watchAccount';

/**
 * The cloud may have given a new watch to the account before its binding failed or was given up. Such a watch
 * would stand in the account and never connect.
 */
export async function takeBackHalfBound(mac: string, loginInfo: LoginInfo): Promise<void> {
  try {
    if ((await watchAccount.ownerOf(mac, loginInfo)) !== BindOwner.self) return;
    await watchAccount.remove(mac, loginInfo);
    await Iot.devicesManager.unBindDevice(mac);
  } catch {
    ConsoleLog._onConsoleLog('DeviceAddScreen', `the cloud has not told whose ${mac} is`);
  }
}
