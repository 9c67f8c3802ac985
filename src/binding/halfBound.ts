import type { LoginInfo } from '../cloud/loginInfo';
import { ConnectDevicePresence, isSameWatch } from '../device/ConnectDevicePresence';
import { BindOwner, watchAccount } from '../device/presence/watchAccount';
import { ConsoleLog } from '../platform/ConsoleLog';
import { systemClock } from '../platform/clock';
import { appEvents } from '../platform/events';
import { Iot } from '../platform/native/Iot';

const NEXT_TRY_MS = 10_000;

/**
 * The cloud may have given a new watch to the account before its binding failed or was given up. Such a watch
 * would stand in the account and never connect. A cloud that has failed the binding is asked until it answers,
 * unless the user has added the watch after all or signed out.
 */
export async function takeBackHalfBound(
  mac: string,
  loginInfo: LoginInfo,
  isSameSession: () => boolean,
): Promise<void> {
  const presence = ConnectDevicePresence.getInstance();
  let isWhole = false;
  const links = appEvents.addListener('ConnectEvent', (link) => {
    isWhole ||= Boolean(link.connected) && isSameWatch(link.mac, mac);
  });

  async function takeBack(): Promise<boolean> {
    try {
      if ((await watchAccount.ownerOf(mac, loginInfo)) !== BindOwner.self || isWhole) return true;
      await watchAccount.remove(mac, loginInfo);
      // A link that has come about all the same ends here for good, and the account's own watch is back.
      const isLinked = await Iot.devicesManager.isDeviceConnect(mac);
      presence.isActiveDisConnnect ||= isLinked;
      await Iot.devicesManager.unBindDevice(mac);
      if (isLinked) presence._startConnect(true);
      return true;
    } catch {
      ConsoleLog._onConsoleLog('DeviceAddScreen', `the cloud has not told whose ${mac} is`);
      return false;
    }
  }

  let isSettled = await takeBack();
  while (!isSettled) {
    await new Promise<void>((resolve) => systemClock.setTimeout(resolve, NEXT_TRY_MS));
    if (isWhole || !isSameSession()) break;
    isSettled = !presence.isTrying && (await takeBack());
  }
  links.remove();
  presence.unfinished.delete(mac.toLowerCase());
}
