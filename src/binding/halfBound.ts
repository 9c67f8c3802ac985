import type { LoginInfo } from '../cloud/loginInfo';
import { BindOwner, watchAccount } from '../device/presence/watchAccount';
import { ConsoleLog } from '../platform/ConsoleLog';
import { Iot } from '../platform/native/Iot';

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
