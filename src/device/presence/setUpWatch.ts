/*
 * Prepares a watch after its connection. The presence object gets the new address and product ID
 * first, then other watches are disconnected and the profile, units and activation report are
 * sent, without anything being awaited. The transfers run independently: a rejected promise is
 * logged with its action and the address, and the others go on. At the end the watch is saved as
 * the last connected one.
 */
import { DataCache } from '../../platform/DataCache';
import { toDate } from '../../platform/dates/calendar';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { _activateDevice } from './activationReport';
import { disconnectWatch, lastConnection, requestConnectedMacs } from './connectedWatches';
import { isSameWatch } from './connectTypes';
import type { PresenceCore } from './PresenceCore';

const UNKNOWN_AGE = 255;
const EMPTY_MAC = '00000000';

/** Returns the age in whole years, or 255 if the birthday isn't known. `birthday` has the format YYYY-MM-DD. */
export function _onGetAge(birthday: string, now = new Date()): number {
  if (birthday.length < 4) return UNKNOWN_AGE;
  const birthDate = toDate(birthday);
  // Date turns 29 February into 1 March outside leap years, so someone born on 2000-02-29 is still
  // 26 - 1 = 25 on 2026-02-28.
  const birthdayThisYear = new Date(now.getFullYear(), birthDate.getMonth(), birthDate.getDate());
  return now.getFullYear() - birthDate.getFullYear() - (now > birthdayThisYear ? 0 : 1);
}

/**
 * Sends the profile and the units to a newly connected watch, and reports to the manufacturer that the watch is in use.
 */
export function setUpWatch(presence: PresenceCore, mac: string, pid: string): void {
  const logFailure = (action: string, promise: Promise<unknown>) => {
    promise.catch((error) => presence.log(`${action} failed for ${mac}: ${error?.message}`));
  };

  presence.pid = pid;
  presence.currentMac = mac;
  // Needs no failure handler for the list of connected watches, since a failed request counts as
  // an empty list.
  void disconnectOtherWatches(presence, mac);
  if (phone.os === 'android') logFailure('starting the music control', Iot.appManager.startGetMusic());
  logFailure('sending the profile', sendProfile(presence));
  logFailure('sending the units', sendUnits(mac));
  logFailure('sending the activation report', _activateDevice(mac));
  if (mac !== EMPTY_MAC) {
    const userId = presence.loginInfo?.userVO.userId ?? 0;
    DataCache.getInstance().saveLastConnectDeviceInfo({
      deviceId: mac.toLowerCase(),
      totalNumber: 1,
      pid,
      userId,
    });
  }
}

/** Disconnects all watches except the given one. */
export async function disconnectOtherWatches(
  { expectedDisconnects }: PresenceCore,
  mac: string,
): Promise<void> {
  for (const connectedMac of await requestConnectedMacs().catch(() => [])) {
    if (isSameWatch(connectedMac, mac)) continue;
    // Must come before the disconnection, so that its event finds the address already marked as
    // expected.
    expectedDisconnects.add(connectedMac.toLowerCase());
    // Otherwise `getConnectedMacs` would still name this watch when it falls back to the last
    // connection.
    if (isSameWatch(connectedMac, lastConnection.mac)) lastConnection.mac = '';
    disconnectWatch(connectedMac);
  }
}

async function sendProfile({ userInfo }: PresenceCore): Promise<void> {
  if (!userInfo) return;
  const { height = '', weight = '', birthday, gender = '' } = userInfo;
  // 0 stands for no birthday at all, while a text that is too short gives 255.
  const age = birthday ? _onGetAge(birthday) : 0;
  await Iot.devicesManager.setUserInfo('', height, weight, String(age), gender);
}

async function sendUnits(mac: string): Promise<void> {
  const { lengthUnitType, tempUnitType, hourTimeUnit } = DataCache.getInstance().unitProps;
  // The three settings are sent at once. The first failure rejects the whole, but the other
  // requests still run.
  await Promise.all([
    Iot.devicesManager.setLengthUnit(mac, String(lengthUnitType)),
    Iot.devicesManager.setTemperatureUnit(mac, String(tempUnitType)),
    Iot.devicesManager.setTimeFormat(mac, String(hourTimeUnit)),
  ]);
}
