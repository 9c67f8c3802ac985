import { Strings, StringsWithParams } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { type PermissionStatuses, type PhonePermission, systemServices } from '../../platform/systemServices';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { WatchSettings } from '../enumerations';
import { getPermission, showModalToConfirmPermission, showPermissionToConfirm } from './explanations';

/** What keeps the app from its watches: a translation key, or a tip that is translated already. */
export type Obstacle = string | { stringText: string };

const ANDROID_11 = 30;
const BLUETOOTH_OFF = 'turnon_bluetooth';

const POSITION: readonly PhonePermission[] = ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION'];
const NEARBY: readonly PhonePermission[] = ['BLUETOOTH_CONNECT', 'BLUETOOTH_SCAN'];
/** Asked for along with them; the watch link works without. */
const BODY: readonly PhonePermission[] = ['BODY_SENSORS', 'ACTIVITY_RECOGNITION'];

/** Makes sure that the phone lets the app reach a watch. Without an answer nothing stands in the way. */
export async function findObstacle(): Promise<Obstacle | undefined> {
  try {
    if (phone.kind === 'ios') return await askOnIos();
    await showModalToConfirmPermission(
      ['locationAndNearby'],
      StringsWithParams('needs_nearby_location_permission', { s: WatchSettings.app_name }),
      { anyAnswer: true },
    );
    const obstacle = phone.version > ANDROID_11 ? await askOnAndroid() : await askOnOldAndroid();
    if (obstacle) return obstacle;
    return (await isOn(Iot.devicesManager.getBleSwitchStatus())) ? undefined : BLUETOOTH_OFF;
  } catch {
    return BLUETOOTH_OFF;
  }
}

/** The same for what happens by itself: the user is asked for nothing. */
export async function checkObstacle(): Promise<Obstacle | undefined> {
  try {
    // It has its question answered once and for all.
    if (phone.kind === 'ios') return await askOnIos();
    if (phone.version > ANDROID_11) {
      const tip = missingPermission(await systemServices.checkPermissions([...NEARBY, ...POSITION]));
      if (tip) return { stringText: Strings(tip) };
    } else if (!(await isOn(Iot.devicesManager.isGpsEnabled()))) return 'gps_tip';
    return (await isOn(Iot.devicesManager.getBleSwitchStatus())) ? undefined : BLUETOOTH_OFF;
  } catch {
    return BLUETOOTH_OFF;
  }
}

/** Who doesn't answer at all stands in nobody's way. */
async function isOn(answer: Promise<boolean>): Promise<boolean> {
  let failure: unknown;
  const told = answer.catch((error) => {
    failure = error;
    return false;
  });
  const isOn = await withTimeout(DEFAULT_TIMEOUT_MS, told).catch(() => true);
  if (failure) throw failure;
  return isOn;
}

async function askOnIos(): Promise<Obstacle | undefined> {
  const { BLUETOOTH } = await systemServices.requestPermissions(['BLUETOOTH']);
  return BLUETOOTH === 'granted' ? undefined : BLUETOOTH_OFF;
}

async function askOnAndroid(): Promise<Obstacle | undefined> {
  const answers = await systemServices.requestPermissions([...NEARBY, ...POSITION, ...BODY]);
  const tip = missingPermission(answers);
  if (!tip) return undefined;
  const stringText = Strings(tip);
  void leadToSettings(stringText);
  return { stringText };
}

async function leadToSettings(tip: string): Promise<void> {
  if (await getPermission(['locationAndNearby'])) await showPermissionToConfirm(tip);
}

function missingPermission(answers: PermissionStatuses): TranslationKey | undefined {
  const areGranted = (names: readonly PhonePermission[]) =>
    names.every((name) => answers[name] === 'granted');
  if (!areGranted(POSITION)) return 'allow_nearby_location_permission';
  return areGranted(NEARBY) ? undefined : 'allow_nearby_permission';
}

async function askOnOldAndroid(): Promise<Obstacle | undefined> {
  if (!(await isOn(Iot.devicesManager.isGpsEnabled()))) return 'gps_tip';
  await systemServices.requestPermissions([...POSITION, ...BODY]);
  return undefined;
}
