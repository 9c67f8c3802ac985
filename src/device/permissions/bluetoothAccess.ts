import { Strings, StringsWithParams } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { type PermissionStatuses, type PhonePermission, systemServices } from '../../platform/systemServices';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { WatchSettings } from '../enumerations';
import { getPermission, showModalToConfirmPermission, showPermissionToConfirm } from './permissionDialogs';

/** Why the app can't connect to a watch: a translation key, or a text that is already translated. */
export type BluetoothBlocker = string | { stringText: string };

const ANDROID_11 = 30;
const BLUETOOTH_OFF_KEY = 'turnon_bluetooth';

const LOCATION_PERMISSIONS: readonly PhonePermission[] = ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION'];
const NEARBY_PERMISSIONS: readonly PhonePermission[] = ['BLUETOOTH_CONNECT', 'BLUETOOTH_SCAN'];
/** Requested together with the others, although the connection works without them. */
const SENSOR_PERMISSIONS: readonly PhonePermission[] = ['BODY_SENSORS', 'ACTIVITY_RECOGNITION'];

/**
 * Requests what is missing to connect to a watch, e.g. permissions. Returns what still prevents a connection, or
 * undefined. If the phone doesn't respond, this counts as allowed.
 */
export async function requestBluetoothAccess(): Promise<BluetoothBlocker | undefined> {
  try {
    if (phone.os === 'ios') return (await requestAccessOnIos()) ?? (await checkBluetoothSwitch());
    await showModalToConfirmPermission(
      ['locationAndNearby'],
      StringsWithParams('needs_nearby_location_permission', { s: WatchSettings.app_name }),
      { ignoreDecline: true },
    );
    const blocker =
      phone.osVersion > ANDROID_11 ? await requestAccessOnAndroid() : await requestAccessOnOldAndroid();
    return blocker ?? (await checkBluetoothSwitch());
  } catch {
    return BLUETOOTH_OFF_KEY;
  }
}

/** Like `requestBluetoothAccess`, but without any dialog. Use this for automatic attempts. */
export async function checkBluetoothAccess(): Promise<BluetoothBlocker | undefined> {
  try {
    // Don't check whether Bluetooth is on. iPhones may report it as off until the user has allowed the app to use it.
    // They ask the user for this permission only when the first scan starts.
    if (phone.os === 'ios') return await requestAccessOnIos();
    if (phone.osVersion > ANDROID_11) {
      const errorKey = getMissingPermissionKey(
        await systemServices.checkPermissions([...NEARBY_PERMISSIONS, ...LOCATION_PERMISSIONS]),
      );
      if (errorKey) return { stringText: Strings(errorKey) };
    } else if (!(await isOnOrTimedOut(Iot.devicesManager.isGpsEnabled()))) return 'gps_tip';
    return await checkBluetoothSwitch();
  } catch {
    return BLUETOOTH_OFF_KEY;
  }
}

async function checkBluetoothSwitch(): Promise<BluetoothBlocker | undefined> {
  return (await isOnOrTimedOut(Iot.devicesManager.getBleSwitchStatus())) ? undefined : BLUETOOTH_OFF_KEY;
}

/** Returns true also after a timeout, because a missing response must not prevent a connection. */
async function isOnOrTimedOut(statusPromise: Promise<boolean>): Promise<boolean> {
  let failure: unknown;
  const isOnPromise = statusPromise.catch((error) => {
    failure = error;
    return false;
  });
  const result = await withTimeout(DEFAULT_TIMEOUT_MS, isOnPromise).catch(() => true);
  if (failure) throw failure;
  return result;
}

async function requestAccessOnIos(): Promise<BluetoothBlocker | undefined> {
  const { BLUETOOTH } = await systemServices.requestPermissions(['BLUETOOTH']);
  return BLUETOOTH === 'granted' ? undefined : BLUETOOTH_OFF_KEY;
}

async function requestAccessOnAndroid(): Promise<BluetoothBlocker | undefined> {
  const statuses = await systemServices.requestPermissions([
    ...NEARBY_PERMISSIONS,
    ...LOCATION_PERMISSIONS,
    ...SENSOR_PERMISSIONS,
  ]);
  const errorKey = getMissingPermissionKey(statuses);
  if (!errorKey) return undefined;
  const stringText = Strings(errorKey);
  void suggestSystemSettings(stringText);
  return { stringText };
}

async function suggestSystemSettings(message: string): Promise<void> {
  if (await getPermission(['locationAndNearby'])) await showPermissionToConfirm(message);
}

function getMissingPermissionKey(statuses: PermissionStatuses): TranslationKey | undefined {
  const areGranted = (permissions: readonly PhonePermission[]) =>
    permissions.every((permission) => statuses[permission] === 'granted');
  if (!areGranted(LOCATION_PERMISSIONS)) return 'allow_nearby_location_permission';
  return areGranted(NEARBY_PERMISSIONS) ? undefined : 'allow_nearby_permission';
}

async function requestAccessOnOldAndroid(): Promise<BluetoothBlocker | undefined> {
  if (!(await isOnOrTimedOut(Iot.devicesManager.isGpsEnabled()))) return 'gps_tip';
  await systemServices.requestPermissions([...LOCATION_PERMISSIONS, ...SENSOR_PERMISSIONS]);
  return undefined;
}
