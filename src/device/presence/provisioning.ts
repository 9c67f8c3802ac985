/*
 * Sets up a watch that has just connected: it records the watch as current, drops other links and
 * starts the transfers side by side. `provision` returns without waiting for them; a transfer that
 * is rejected is logged under its own name and doesn't stop the rest. The current address and
 * product ID are set before any of this work starts.
 */
import { DataCache } from '../../platform/DataCache';
import { toDate } from '../../platform/dates/calendar';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { sharedWorkout } from '../sharedWorkout';
import { _activateDevice } from './activationReport';
import { isSameWatch } from './connectTypes';
import { drop, requestConnectedMacs } from './links';
import type { PresenceCore } from './PresenceCore';

const UNKNOWN_AGE = 255;
const NO_WATCH = '00000000';

/** In whole years. `birthday` is written "YYYY-MM-DD"; the year counts from the birthday's first moment on. */
export function _onGetAge(birthday: string, now = new Date()): number {
  if (birthday.length < 4) return UNKNOWN_AGE;
  const born = toDate(birthday);
  // In a year without 29 February, a birthday on that day moves to 1 March. For 1990-03-15, 14
  // March 2026 gives 36 - 1 = 35.
  const birthdayThisYear = new Date(now.getFullYear(), born.getMonth(), born.getDate());
  return now.getFullYear() - born.getFullYear() - (now > birthdayThisYear ? 0 : 1);
}

/** Tells a newly connected watch whose it is, and the maker that it is in use. */
export function provision(presence: PresenceCore, mac: string, pid: string): void {
  const run = (step: string, work: Promise<unknown>) => {
    work.catch((error) => presence.log(`${step} of ${mac} failed: ${error?.message}`));
  };

  presence.pid = pid;
  presence.currentMac = mac;
  void keepOnly(presence, mac);
  if (phone.kind === 'android') run('music control', Iot.appManager.startGetMusic());
  run('the end of a workout', sharedWorkout.onConnected(mac));
  run('the profile', sendProfile(presence));
  run('the units', sendUnits(mac));
  run('the activation report', _activateDevice(mac));
  // The placeholder address must not replace the watch remembered from the last connection.
  if (mac !== NO_WATCH) {
    const userId = presence.loginInfo?.userVO.userId ?? 0;
    DataCache.getInstance().saveLastConnectDeviceInfo({
      deviceId: mac.toLowerCase(),
      totalNumber: 1,
      pid,
      userId,
    });
  }
}

/** No other watch stays linked. */
export async function keepOnly({ surplus }: PresenceCore, mac: string): Promise<void> {
  for (const other of await requestConnectedMacs().catch(() => [])) {
    if (isSameWatch(other, mac)) continue;
    // Marked before the link is dropped, so the mark is there when the disconnection is noticed.
    // Lower case keeps one spelling per watch.
    surplus.add(other.toLowerCase());
    drop(other);
  }
}

async function sendProfile({ userInfo }: PresenceCore): Promise<void> {
  if (!userInfo) return;
  const { height = '', weight = '', birthday, gender = '' } = userInfo;
  // A missing birthday is sent as 0, one that is too short as 255.
  const age = birthday ? _onGetAge(birthday) : 0;
  await Iot.devicesManager.setUserInfo('', height, weight, String(age), gender);
}

async function sendUnits(mac: string): Promise<void> {
  const { lengthUnitType, tempUnitType, hourTimeUnit } = DataCache.getInstance().unitProps;
  await Promise.all([
    Iot.devicesManager.setLengthUnit(mac, String(lengthUnitType)),
    Iot.devicesManager.setTemperatureUnit(mac, String(tempUnitType)),
    Iot.devicesManager.setTimeFormat(mac, String(hourTimeUnit)),
  ]);
}
